/*
 * Turns records into XML text and back, and keeps the text in the preferences under the file name.
 * Callers pass a function that binds their record, so the code here needs no record type. Writing
 * builds the document, then encrypts and stores it; reading fetches and decrypts the text first
 * and parses it in a second step.
 */
#include "game/model/shell/XMLSerializer.h"

#include "engine/base/Log.h"
#include "engine/data/Cipher.h"
#include "engine/data/Preferences.h"
#include "game/model/services/AnalyticsController.h"

#include <sstream>
#include <stdexcept>

namespace {

void Report(const char* event, const std::string& problem) {
    AnalyticsController::LogEvent(event, "Error", problem);
    Log::Error("XS - {}", problem);
}

}  // namespace

bool XMLSerializer::Has(const std::string& fileName) { return Preferences::Has(fileName); }

void XMLSerializer::Write(const std::string& fileName, const char* root, XmlKeys keys, const Bind& bind) {
    try {
        pugi::xml_document document;
        XmlWriter writer(document.append_child(root), keys);
        bind(writer);
        std::ostringstream text;
        document.save(text, "", pugi::format_raw | pugi::format_no_declaration);
        // Stored last, so a record that fails to bind leaves the earlier text in place.
        // EncryptionOn must have the same value when the text is read.
        Preferences::SetText(fileName, EncryptionOn ? Cipher::Encrypt(text.str()) : text.str());
    } catch (const std::exception& error) {
        Report("- Serialization Error", error.what());
    }
}

std::optional<std::string> XMLSerializer::LoadKept(const std::string& fileName) {
    Log::Info("XS - Deserialize {}", fileName);
    if (!Has(fileName)) {
        Log::Warning("Deserialize - Do not have the file: {}", fileName);
        return std::nullopt;
    }
    const std::string marker = "XS_" + fileName;
    // Writes the marker only if it isn't set yet.
    if (Preferences::Int(marker) != 1) Preferences::SetInt(marker, 1);
    const std::string kept = Preferences::Text(fileName);
    const auto text = EncryptionOn ? Cipher::Decrypt(kept) : kept;
    if (!text) Report("- Deserialization Error", fileName + " can't be deciphered");
    return text;
}

bool XMLSerializer::ReadText(const std::string& text, XmlKeys keys, const char* event, const Bind& bind) {
    try {
        pugi::xml_document document;
        const pugi::xml_parse_result result = document.load_string(text.c_str());
        // Turned into an exception so that bad XML and errors from bind share one report. Empty
        // text fails here as well.
        if (!result) throw std::invalid_argument(result.description());
        // The root's name isn't checked.
        XmlReader reader(document.document_element(), keys);
        bind(reader);
        return true;
    } catch (const std::exception& error) {
        Report(event, error.what());
        return false;
    }
}
