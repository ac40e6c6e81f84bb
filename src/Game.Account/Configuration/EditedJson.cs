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

/// <summary>A message that people write as JSON (strict parser, linter). What the message does not know is told with its file, line and nearest right name.</summary>
/// <remarks>Comments and a last comma are welcome.</remarks>
public sealed partial class EditedJson
{
    private const int LongestQuote = 40;

    /// <summary>With these begins another value.</summary>
    private const string Openers = "\"{[";

    private static readonly JsonDocumentOptions Reading = new() { AllowTrailingCommas = true, CommentHandling = JsonCommentHandling.Skip };

    /// <summary>By then, nothing is unknown but what the format puts up with.</summary>
    private static readonly JsonParser Lenient = new(JsonParser.Settings.Default.WithIgnoreUnknownFields(true));

    private readonly List<string> _mistakes = [];
    private readonly string _file;
    private readonly byte[] _text;
    private readonly EditedFormat _format;

    /// <param name="file">What the writer calls it.</param>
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
            if (format.Only is not { } only)
                Content = Copy(document.RootElement, format.Type);
            else if (CopyField(document.RootElement, format.Type.FindFieldByName(only)) is { } content)
                Content = new JsonObject { [only] = content };

            if (Content != null && format.CheckParts is { } check)
                _mistakes.AddRange(new EditedJson(file, text, format with { Checks = check(ToMessage()), CheckParts = null })._mistakes.Except(_mistakes).ToList());
        }
        catch (JsonException mistake)
        {
            var place = mistake.Message.IndexOf(" LineNumber:", StringComparison.Ordinal);
            var isCommaMissing = Openers.Any(opener => mistake.Message.StartsWith($"'{opener}' is invalid after a value", StringComparison.Ordinal));
            Complain((int)(mistake.LineNumber ?? 0) + 1, isCommaMissing ? "a comma is missing before this." : place < 0 ? mistake.Message : mistake.Message[..place]);
        }
    }

    /// <summary>Such as <c>offers.json(24): there is no field "rewardz"; did you mean "rewards"?</c></summary>
    public IReadOnlyList<string> Mistakes => _mistakes;

    /// <summary>What is of use, without comments; none when nothing is.</summary>
    public JsonObject? Content { get; }

    /// <summary>Reads a message of which the file holds nothing else.</summary>
    /// <param name="mistakes">Takes in what is wrong and does no harm.</param>
    /// <exception cref="EditedJsonException">The text is of no use.</exception>
    public static IMessage Read(string file, string text, EditedFormat format, List<string>? mistakes = null)
    {
        try
        {
            if (!Thousands.IsMatch(text))
                return JsonParser.Default.Parse(text, format.Type);
        }
        catch (Exception exception) when (exception is InvalidProtocolBufferException or InvalidJsonException)
        {
            // Looking for the place takes longer.
        }

        var edited = new EditedJson(file, text, format);
        mistakes?.AddRange(edited.Mistakes);
        return edited.ToMessage();
    }

    /// <summary>The content as its message.</summary>
    /// <exception cref="EditedJsonException">There is none.</exception>
    public IMessage ToMessage() =>
        Content == null ? throw new EditedJsonException(string.Join(Environment.NewLine, _mistakes)) : Lenient.Parse(Content.ToJsonString(), _format.Type);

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

        // What is half understood cannot be judged.
        if (_mistakes.Count == mistakes)
            isWhole &= IsKnown(value, copy, type) || _format.SkipsUnknownNames;

        return isWhole ? copy : null;
    }

    private bool IsKnown(JsonElement value, JsonObject copy, MessageDescriptor type)
    {
        var isKnown = true;
        foreach (var mistake in _format.Checks.Where(check => check.Type == null || check.Type == type).SelectMany(check => check.Find(Lenient.Parse(copy.ToJsonString(), type))))
        {
            var field = type.FindFieldByNumber(mistake.Field);
            var member = value.EnumerateObject().FirstOrDefault(member => member.Name == field.JsonName || member.Name == field.Name);
            if (mistake.Entry != null && member.Value.ValueKind == JsonValueKind.Object)
                member = member.Value.EnumerateObject().FirstOrDefault(entry => entry.Name == mistake.Entry);

            Complain(member.Value.ValueKind == JsonValueKind.Undefined ? LineOf(JsonMarshal.GetRawUtf8Value(value)) : LineOf(JsonMarshal.GetRawUtf8PropertyName(member)), mistake.Text);
            isKnown = false;
        }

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

    /// <summary>A single value of a field, of which there may be more.</summary>
    private JsonNode? CopyOne(JsonElement value, FieldDescriptor field, string key = "")
    {
        var content = ContentOf(field);
        if (content.FieldType == FieldType.Message && content.MessageType.File.Package != "google.protobuf")
            return Copy(value, content.MessageType);

        // What fits into a number, an enumeration or a time is up to the parser that will read it.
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
            // Whoever has written it is told in words that he knows.
        }

        Complain(value, content.FieldType == FieldType.Enum && value.ValueKind == JsonValueKind.String
            ? $"there is no {field.JsonName} {Quote(value)}{Spelling.Hint(value.GetString()!, content.EnumType.Values.Select(static one => one.Name))}"
            : $"\"{field.JsonName}\" cannot be {Quote(value)}{Correct(value, content)}.");
        return null;
    }

    /// <summary>What somebody may have meant who wrote a number or a time as he would on paper.</summary>
    private static string Correct(JsonElement value, FieldDescriptor field)
    {
        if (IsThousands(value, field))
            return $"; thousands have no dot, as in {value.GetRawText().Replace(".", "", StringComparison.Ordinal)}";

        return field.FieldType is FieldType.Int64 or FieldType.UInt64 && value.ValueKind == JsonValueKind.String && DateTimeOffset.TryParse(value.GetString(), CultureInfo.InvariantCulture, DateTimeStyles.AssumeUniversal, out var time)
            ? $"; in Unix seconds, that is {time.ToUnixTimeSeconds()}"
            : "";
    }

    /// <summary>Parsers take 1.000 for 1 where a whole number belongs; whoever writes it may well mean a thousand.</summary>
    private static bool IsThousands(JsonElement value, FieldDescriptor field) =>
        value.ValueKind == JsonValueKind.Number && field.FieldType is not (FieldType.Float or FieldType.Double or FieldType.Message) && Thousands.IsMatch(value.GetRawText());

    [GeneratedRegex(@"(?<![\d.])\d{1,3}\.\d{3}(?![\deE])")]
    private static partial Regex Thousands { get; }

    private bool IsEntry(FieldDescriptor field) => ContentOf(field) is { FieldType: FieldType.Message, MessageType: var type } && _format.Entries.Contains(type);

    private static FieldDescriptor ContentOf(FieldDescriptor field) => field.IsMap ? field.MessageType.FindFieldByNumber(2) : field;

    private static string Quote(JsonElement value) => value.GetRawText() is { Length: > LongestQuote } text ? $"{text[..LongestQuote]}…" : value.GetRawText();

    private void Complain(JsonElement value, string mistake) => Complain(LineOf(JsonMarshal.GetRawUtf8Value(value)), mistake);

    private void Complain(int line, string mistake) => _mistakes.Add($"{_file}({line}): {mistake}");

    /// <param name="part">Of the text itself, not a copy.</param>
    private int LineOf(ReadOnlySpan<byte> part) => _text.AsSpan().Overlaps(part, out var start) ? _text.AsSpan(0, start).Count((byte)'\n') + 1 : 1;
}

/// <summary>A file that somebody has edited is of no use; the message says where and why, a line for each mistake.</summary>
public sealed class EditedJsonException(string message) : FormatException(message);
