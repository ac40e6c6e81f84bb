using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;
using Game.Platform.Reporting;
using Game.Platform.Sound;

namespace Game.Platform.Texts;

/// <summary>Formats texts for screens, and reads the JSON values of the remote configuration.</summary>
public static class StringUtils
{
    private static readonly (int Value, string Symbol)[] RomanNumerals =
    [
        (1000, "M"), (900, "CM"), (500, "D"), (400, "CD"), (100, "C"), (90, "XC"), (50, "L"),
        (40, "XL"), (10, "X"), (9, "IX"), (5, "V"), (4, "IV"), (1, "I"),
    ];

    /// <summary>Returns the Roman numeral of a positive number. Empty for any other.</summary>
    public static string ToRomanNumeral(int number)
    {
        var numeral = new StringBuilder();
        foreach (var (value, symbol) in RomanNumerals)
        {
            for (; number >= value; number -= value)
                numeral.Append(symbol);
        }

        return numeral.ToString();
    }

    /// <summary>Returns the text of a key, or that of the fallback key if the first has none.</summary>
    public static string GetLocalizedStringWithFallbackWithPreprocessing(string key, string fallbackKey, TextProcessingMode mode, params object?[] tokens)
    {
        var text = Localize(key, mode, tokens);
        return text.Length == 0 || text.ToLowerInvariant() == key ? Localize(fallbackKey, mode, tokens) : text;
    }

    /// <summary>Reads a JSON object. Returns none and logs an error if the text is not one.</summary>
    public static JsonObject? ParseJson(string? jsonString) => Parse<JsonObject>(jsonString);

    /// <summary>Reads a JSON array. Returns none and logs an error if the text is not one.</summary>
    public static JsonArray? ParseJsonArray(string? jsonArrayString) => Parse<JsonArray>(jsonArrayString);

    private static T? Parse<T>(string? json) where T : JsonNode
    {
        if (string.IsNullOrEmpty(json))
            return null;

        try
        {
            return JsonNode.Parse(json) as T ?? throw new JsonException($"The text is no {typeof(T).Name}.");
        }
        catch (JsonException exception)
        {
            Log.Error($"Error parsing JSON value '{json}'. {exception.Message}");
            ObservabilityToolsWrapper.RecordException(exception);
            return null;
        }
    }
}
