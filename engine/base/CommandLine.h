#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>

namespace CLI {
class App;
}

// The options of a program, written as "--name value" or "--name=value". --version is included.
//
//   CommandLine line([] { return PrintHelp(); });
//   line.AddFlag("--offline", b_isOffline);
//   line.Add("--port", i_port, 0, 65535);
//   if (!line.Read(count, words, exitCode)) return {};
class CommandLine {
public:
    // `help` prints the text of --help and returns the exit code.
    explicit CommandLine(std::function<int()> help);
    ~CommandLine();

    void AddFlag(const std::string& name, bool& value);
    void Add(const std::string& name, std::string& value);
    void Add(const std::string& name, int& value, int min, int max);
    void Add(const std::string& name, std::optional<int>& value);
    void Add(const std::string& name, double& value);
    // The function may reject a value: it throws a std::runtime_error that says why.
    void Add(const std::string& name, std::function<void(const std::string&)> read);

    // Returns false if the program should exit: after --help, --version or an error, which has been printed.
    bool Read(int count, char** words, int& exitCode);

private:
    std::unique_ptr<CLI::App> m_app;
    std::function<int()> m_help;
};
