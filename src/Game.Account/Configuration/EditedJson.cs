using System.Globalization;
using System.Runtime.InteropServices;
using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.RegularExpressions;
using Engine;
using Google.Protobuf;
using Google.Protobuf.Reflection;

namespace Game.Account.Configuration;

/// <summary>A protocol message that people write as JSON (strict parser, linter).
/// Unknown names are reported with file, line and the most similar known name.</summary>
/// <remarks>Comments and trailing commas are allowed.</remarks>
public sealed partial class EditedJson
{
    private const int LongestQuote = 40;

    /// <summary>First characters of a value. If the parser stumbles over one of them, a comma is missing before it.</summary>
    private const string Openers = "\"{[";

    /// <summary>What the parser says of a text that does not end in its line.</summary>
    private static readonly string[] OpenTexts = ["'0x0A' is invalid within", "'0x0D' is invalid within", "Expected end of string"];

    /// <summary>What the parser says of quotes, commas and colons from a Chinese keyboard or a text editor: it names their first byte.</summary>
    private static readonly string[] WideSigns = ["'0xE2' is", "'0xE3' is", "'0xEF' is"];

    private static readonly JsonDocumentOptions Reading = new() { AllowTrailingCommas = true, CommentHandling = JsonCommentHandling.Skip };

    /// <summary>Ignores unknown fields, because those that matter have been reported before.</summary>
    private static readonly JsonParser Lenient = new(JsonParser.Settings.Default.WithIgnoreUnknownFields(true));

    private readonly List<string> _mistakes = [];
    private readonly string _file;
    private readonly byte[] _text;
    private readonly EditedFormat _format;

    /// <param name="file">The file's name for messages.</param>
    public EditedJson(string file, string text, EditedFormat format)
    {
        (_file, _format, _text) = (file, format, Encoding.UTF8.GetBytes(text));
        if (string.IsNullOrWhiteSpace(text))
        {
            Complain(1, "the file is empty.");
            return;
        }

        try
        {
            using var document = JsonDocument.Parse(_text.AsMemory(), Reading);
            if (!HasReadableValues())
                return;

            if (format.Only is not { } only)
                Content = Copy(document.RootElement, format.Type);
            else if (CopyField(document.RootElement, format.Type.FindFieldByName(only)) is { } content)
                Content = new JsonObject { [only] = content };

            if (Content == null || format.CheckParts is not { } check)
                return;

            var whole = _mistakes.Count == 0 ? this : new EditedJson(file, text, format with { KeepsMistakes = true, CheckParts = null });
            _mistakes.AddRange(new EditedJson(file, text, format with { Checks = check(whole.ToMessage()), CheckParts = null })._mistakes.Except(_mistakes).ToList());
        }
        catch (JsonException mistake)
        {
            Complain((int)(mistake.LineNumber ?? 0) + 1, Explain(mistake.Message));
        }
    }

    /// <summary>Returns a message of the JSON parser in plain words.</summary>
    private static string Explain(string message)
    {
        if (Openers.Any(opener => message.StartsWith($"'{opener}' is invalid after a value", StringComparison.Ordinal)))
            return "a comma is missing before this.";

        if (message.StartsWith("':' is invalid after a value", StringComparison.Ordinal))
            return "a ], a { or a comma is missing before this.";

        if (message.StartsWith("'{' is an invalid start of a property name", StringComparison.Ordinal))
            return "a } is missing before this.";

        if (message.StartsWith("Expected depth to be zero", StringComparison.Ordinal))
            return "the file ends too early: a } or ] is missing here or before.";

        if (OpenTexts.Any(words => message.StartsWith(words, StringComparison.Ordinal)))
            return "a text in this line has no closing quote.";

        if (WideSigns.Any(words => message.StartsWith(words, StringComparison.Ordinal)))
            return "signs such as “ ， ： do not work here: type \" , : instead.";

        if (StrayLetter.Match(message) is { Success: true } letter)
            return $"a word that begins with \"{letter.Groups[1]}\" cannot stand here: is a quote missing before it?";

        if (message.Length > 1 && char.IsAsciiDigit(message[1]) && message[2..].StartsWith("' is an invalid start of a property name", StringComparison.Ordinal))
            return "a number has no comma: write 1000 or 0.5.";

        var place = message.IndexOf(" LineNumber:", StringComparison.Ordinal);
        return place < 0 ? message : message[..place];
    }

    /// <summary>The mistakes, for instance <c>offers.json(24): there is no field "rewardz"; did you mean "rewards"?</c></summary>
    public IReadOnlyList<string> Mistakes => _mistakes;

    /// <summary>The usable content without comments; null if the file is unusable.</summary>
    public JsonObject? Content { get; }

    /// <summary>Parses a file that contains a single message.</summary>
    /// <param name="mistakes">Receives mistakes that leave the file usable.</param>
    /// <exception cref="EditedJsonException">The file is unusable.</exception>
    public static IMessage Read(string file, string text, EditedFormat format, List<string>? mistakes = null)
    {
        try
        {
            if (!Thousands.IsMatch(text))
                return JsonParser.Default.Parse(text, format.Type);
        }
        catch (Exception exception) when (exception is InvalidProtocolBufferException or InvalidJsonException)
        {
            // Parse again below, more slowly, to find the place of the mistake.
        }

        var edited = new EditedJson(file, text, format);
        mistakes?.AddRange(edited.Mistakes);
        return edited.ToMessage();
    }

    /// <summary>Parses the content as a message.</summary>
    /// <exception cref="EditedJsonException">The file is unusable.</exception>
    public IMessage ToMessage() =>
        Content == null ? throw new EditedJsonException(string.Join(Environment.NewLine, _mistakes)) : Lenient.Parse(Content.ToJsonString(), _format.Type);

    /// <summary>Finds texts and numbers that are valid JSON but that no program can read: half of an emoji, and numbers beyond all measure.</summary>
    /// <remarks>The parser of messages would throw for them, even in unknown fields.</remarks>
    private bool HasReadableValues()
    {
        var mistakes = _mistakes.Count;
        var reader = new Utf8JsonReader(_text, new JsonReaderOptions { AllowTrailingCommas = Reading.AllowTrailingCommas, CommentHandling = Reading.CommentHandling });
        while (reader.Read())
        {
            if (reader.TokenType == JsonTokenType.Number ? reader.TryGetDouble(out var number) && double.IsFinite(number) : !reader.ValueIsEscaped || IsWhole(ref reader))
                continue;

            var token = Encoding.UTF8.GetString(reader.ValueSpan);
            Complain(_text.AsSpan(0, (int)reader.TokenStartIndex).Count((byte)'\n') + 1, reader.TokenType == JsonTokenType.Number ? $"{Shorten(token)} is too large." : $"\"{Shorten(token)}\" contains half of a letter.");
        }

        return _mistakes.Count == mistakes;

        static bool IsWhole(ref Utf8JsonReader reader)
        {
            try
            {
                return reader.GetString() != null;
            }
            catch (InvalidOperationException)
            {
                return false;
            }
        }
    }

    private JsonObject? Copy(JsonElement value, MessageDescriptor type)
    {
        if (value.ValueKind != JsonValueKind.Object)
        {
            Complain(value, $"{Quote(value)} stands where {{…}} belongs.");
            return null;
        }

        var (copy, isWhole, mistakes) = (new JsonObject(), true, _mistakes.Count);
        var comparison = _format.IgnoresCase ? StringComparison.OrdinalIgnoreCase : StringComparison.Ordinal;
        foreach (var member in value.EnumerateObject())
        {
            var fields = type.Fields.InDeclarationOrder();
            var field = fields.FirstOrDefault(field => field.JsonName.Equals(member.Name, comparison) || field.Name.Equals(member.Name, comparison));
            var name = _format.IgnoresCase ? field?.JsonName ?? member.Name : member.Name;
            if (field == null)
            {
                Complain(LineOf(JsonMarshal.GetRawUtf8PropertyName(member)), $"there is no field \"{member.Name}\"{Spelling.Hint(member.Name, fields.SelectMany(static field => new[] { field.JsonName, field.Name }))}");
                isWhole &= _format.SkipsUnknownNames;
                copy[member.Name] = JsonNode.Parse(member.Value.GetRawText(), documentOptions: Reading);
            }
            else if (copy.ContainsKey(name))
            {
                Complain(LineOf(JsonMarshal.GetRawUtf8PropertyName(member)), $"\"{member.Name}\" stands there twice.");
                isWhole = false;
            }
            else if (member.Value.ValueKind != JsonValueKind.Null)
            {
                var content = CopyField(member.Value, field);
                isWhole &= content != null;
                copy.Add(name, content);
            }
        }

        // Check the meaning only if the message has no other mistakes.
        if (_mistakes.Count == mistakes)
            isWhole &= IsKnown(value, copy, type) || _format.SkipsUnknownNames;

        return isWhole || _format.KeepsMistakes ? copy : null;
    }

    private bool IsKnown(JsonElement value, JsonObject copy, MessageDescriptor type)
    {
        var (isKnown, unusable) = (true, new List<JsonNode>());
        foreach (var mistake in _format.Checks.Where(check => check.Type == null || check.Type == type).SelectMany(check => check.Find(Lenient.Parse(copy.ToJsonString(), type))))
        {
            var field = type.FindFieldByNumber(mistake.Field);
            var member = value.EnumerateObject().FirstOrDefault(member => member.Name == field.JsonName || member.Name == field.Name);
            if (mistake.Entry != null && member.Value.ValueKind == JsonValueKind.Array)
            {
                var place = int.Parse(mistake.Entry, CultureInfo.InvariantCulture);
                Complain(member.Value[place], mistake.Text);
                if (IsEntry(field))
                    unusable.Add((copy[field.JsonName] ?? copy[field.Name])![place]!);
                else
                    isKnown = false;

                continue;
            }

            isKnown = false;
            if (mistake.Entry != null && member.Value.ValueKind == JsonValueKind.Object)
                member = member.Value.EnumerateObject().FirstOrDefault(entry => entry.Name == mistake.Entry);

            Complain(member.Value.ValueKind == JsonValueKind.Undefined ? LineOf(JsonMarshal.GetRawUtf8Value(value)) : LineOf(JsonMarshal.GetRawUtf8PropertyName(member)), mistake.Text);
        }

        // Removed only now, because the checks count the places in the whole list.
        if (!_format.SkipsUnknownNames && !_format.KeepsMistakes)
            unusable.ForEach(static entry => entry.Parent?.AsArray().Remove(entry));

        return isKnown;
    }

    private JsonNode? CopyField(JsonElement value, FieldDescriptor field)
    {
        if (!field.IsRepeated)
            return CopyOne(value, field);

        if (value.ValueKind != (field.IsMap ? JsonValueKind.Object : JsonValueKind.Array))
        {
            Complain(value, $"\"{field.JsonName}\" has to be {(field.IsMap ? "{…}" : "a list […]")}.");
            return null;
        }

        var isWhole = true;
        if (field.IsMap)
        {
            var map = new JsonObject(new JsonNodeOptions { PropertyNameCaseInsensitive = _format.IgnoresCase });
            foreach (var member in value.EnumerateObject())
            {
                if (map.ContainsKey(member.Name))
                    Complain(LineOf(JsonMarshal.GetRawUtf8PropertyName(member)), $"\"{member.Name}\" stands there twice{(_format.IgnoresCase ? ", in capitals or not" : "")}, and the first one holds.");
                else if (CopyOne(member.Value, field, member.Name) is { } one)
                    map.Add(member.Name, one);
                else
                    isWhole &= IsEntry(field);
            }

            return isWhole ? map : null;
        }

        var list = new JsonArray();
        foreach (var element in value.EnumerateArray())
        {
            if (CopyOne(element, field) is { } one)
                list.Add(one);
            else
                isWhole &= IsEntry(field);
        }

        return isWhole ? list : null;
    }

    /// <summary>Copies a single value, also one element of a list or map.</summary>
    private JsonNode? CopyOne(JsonElement value, FieldDescriptor field, string key = "")
    {
        var content = ContentOf(field);
        if (content.FieldType == FieldType.Message && content.MessageType.File.Package != "google.protobuf")
            return Copy(value, content.MessageType);

        // Let the protocol's own parser decide whether the text is a valid number, enum value or time.
        var copy = JsonNode.Parse(value.GetRawText(), documentOptions: Reading);
        JsonNode? sample = field.IsMap ? new JsonObject { [key] = copy?.DeepClone() } : field.IsRepeated ? new JsonArray(copy?.DeepClone()) : copy?.DeepClone();
        try
        {
            JsonParser.Default.Parse(new JsonObject { [field.Name] = sample }.ToJsonString(), field.ContainingType);
            if (!IsThousands(value, content) && (content.FieldType != FieldType.Enum || value.ValueKind != JsonValueKind.Number || (value.TryGetInt32(out var number) && content.EnumType.FindValueByNumber(number) != null)))
                return copy;
        }
        catch (Exception exception) when (exception is InvalidProtocolBufferException or InvalidJsonException)
        {
            // Reported below in words that the author of the file understands.
        }

        Complain(value, content.FieldType == FieldType.Enum && value.ValueKind == JsonValueKind.String
            ? $"there is no {field.JsonName} {Quote(value)}{Spelling.Hint(value.GetString()!, content.EnumType.Values.Select(static one => one.Name))}"
            : $"\"{field.JsonName}\" cannot be {Quote(value)}{Correct(value, content)}.");
        return null;
    }

    /// <summary>Suggests the right form for a number with a thousands separator or a time written as a date.</summary>
    private static string Correct(JsonElement value, FieldDescriptor field)
    {
        if (IsThousands(value, field))
            return $"; thousands have no dot, as in {value.GetRawText().Replace(".", "", StringComparison.Ordinal)}";

        return field.FieldType is FieldType.Int64 or FieldType.UInt64 && value.ValueKind == JsonValueKind.String && DateTimeOffset.TryParse(value.GetString(), CultureInfo.InvariantCulture, DateTimeStyles.AssumeUniversal, out var time)
            ? $"; in Unix seconds, that is {time.ToUnixTimeSeconds()}"
            : "";
    }

    /// <summary>True for a number like 1.000 in an integer field. Parsers read it as 1, while the author may mean a thousand.</summary>
    private static bool IsThousands(JsonElement value, FieldDescriptor field) =>
        value.ValueKind == JsonValueKind.Number && field.FieldType is not (FieldType.Float or FieldType.Double or FieldType.Message) && Thousands.IsMatch(value.GetRawText());

    [GeneratedRegex("^'([A-Za-z_])' is (?:an invalid start|invalid after)")]
    private static partial Regex StrayLetter { get; }

    [GeneratedRegex(@"(?<![\d.])\d{1,3}\.\d{3}(?![\deE])")]
    private static partial Regex Thousands { get; }

    private bool IsEntry(FieldDescriptor field) => ContentOf(field) is { FieldType: FieldType.Message, MessageType: var type } && _format.Entries.Contains(type);

    private static FieldDescriptor ContentOf(FieldDescriptor field) => field.IsMap ? field.MessageType.FindFieldByNumber(2) : field;

    private static string Quote(JsonElement value) => Shorten(value.GetRawText());

    private static string Shorten(string text) => text.Length > LongestQuote ? $"{text[..LongestQuote]}…" : text;

    private void Complain(JsonElement value, string mistake) => Complain(LineOf(JsonMarshal.GetRawUtf8Value(value)), mistake);

    private void Complain(int line, string mistake) => _mistakes.Add($"{_file}({line}): {mistake}");

    /// <param name="part">A slice of the text itself, not a copy.</param>
    private int LineOf(ReadOnlySpan<byte> part) => _text.AsSpan().Overlaps(part, out var start) ? _text.AsSpan(0, start).Count((byte)'\n') + 1 : 1;
}

/// <summary>Thrown for an unusable file. The message lists all mistakes with their lines.</summary>
public sealed class EditedJsonException(string message) : FormatException(message);
