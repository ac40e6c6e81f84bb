using System.Diagnostics.CodeAnalysis;
using System.Text.Encodings.Web;
using System.Text.Json;

namespace Game.Platform.Texts;

/// <summary>Reads and writes records as JSON. Members keep their names; reading ignores upper and lower case.</summary>
public static class JsonText
{
    private static readonly JsonSerializerOptions Compact = Create(indented: false);
    private static readonly JsonSerializerOptions Indented = Create(indented: true);
    private static readonly JsonSerializerOptions Reading = new(Compact) { RespectNullableAnnotations = true };

    public static string Write<T>(T value, bool indented = false) => JsonSerializer.Serialize(value, indented ? Indented : Compact);

    /// <summary>Reads a record. Returns none for the JSON word null.</summary>
    /// <exception cref="JsonException">The text is no JSON, not of this type, or has null where the type needs a value.</exception>
    public static T? Read<T>([StringSyntax(StringSyntaxAttribute.Json)] string text) => JsonSerializer.Deserialize<T>(text, Reading);

    /// <inheritdoc cref="Read{T}(string)"/>
    public static object? Read(JsonElement element, Type type) => element.Deserialize(type, Reading);

    public static T? Read<T>(JsonElement element) => element.Deserialize<T>(Reading);

    private static JsonSerializerOptions Create(bool indented) => new()
    {
        WriteIndented = indented,
        IncludeFields = true,
        PropertyNameCaseInsensitive = true,
        AllowTrailingCommas = true,
        ReadCommentHandling = JsonCommentHandling.Skip,
        Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
    };
}
