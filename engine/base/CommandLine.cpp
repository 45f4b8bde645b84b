#include "engine/base/CommandLine.h"

#include "engine/base/Build.h"

#include <CLI/CLI.hpp>

#include <cstdio>

namespace {

constexpr int INVALID_USAGE_EXIT_CODE = 2;

// An empty value is usually an unset variable of a script.
std::string CheckIsGiven(const std::string& value) { return value.empty() ? "needs a value" : ""; }

std::string Describe(const CLI::App& app, const CLI::ParseError& error) {
    const std::string text = error.what();
    if (dynamic_cast<const CLI::ExtrasError*>(&error)) return "unknown option " + app.remaining().front();
    if (dynamic_cast<const CLI::ArgumentMismatch*>(&error)) return text.substr(0, text.find(':')) + ": needs a value";
    return text;
}

}  // namespace

CommandLine::CommandLine(std::function<int()> help) : m_app(std::make_unique<CLI::App>()), m_help(std::move(help)) {
    m_app->set_help_flag("--help");
    m_app->option_defaults()->multi_option_policy(CLI::MultiOptionPolicy::TakeLast);
    m_app->set_version_flag("--version", "Veldaria " + Build::FullVersion());
}

CommandLine::~CommandLine() = default;

void CommandLine::AddFlag(const std::string& name, bool& value) { m_app->add_flag(name, value); }

void CommandLine::Add(const std::string& name, std::string& value) {
    m_app->add_option(name, value)->check(CheckIsGiven);
}

void CommandLine::Add(const std::string& name, int& value, int min, int max) {
    m_app->add_option(name, value)->check(CLI::Range(min, max));
}

void CommandLine::Add(const std::string& name, std::optional<int>& value) { m_app->add_option(name, value); }

void CommandLine::Add(const std::string& name, double& value) { m_app->add_option(name, value); }

void CommandLine::Add(const std::string& name, std::function<void(const std::string&)> read) {
    const auto convert = [name, read = std::move(read)](const std::string& value) {
        try {
            read(value);
        } catch (const std::runtime_error& error) {
            throw CLI::ValidationError(name, error.what());
        }
    };
    m_app->add_option_function<std::string>(name, convert)->check(CheckIsGiven);
}

bool CommandLine::Read(int count, char** words, int& exitCode) {
    try {
        m_app->parse(count, words);
        return true;
    } catch (const CLI::CallForHelp&) {
        exitCode = m_help();
    } catch (const CLI::CallForVersion& version) {
        std::printf("%s\n", version.what());
        exitCode = 0;
    } catch (const CLI::ParseError& error) {
        std::fprintf(stderr, "%s (see --help)\n", Describe(*m_app, error).c_str());
        exitCode = INVALID_USAGE_EXIT_CODE;
    }
    return false;
}
