/*
 * Walks a message's fields by descriptor, in the order of their numbers, and drops those with
 * default values. Write turns each remaining value into a JSON node, calling itself for list items
 * and map values and ReadFields for nested messages, so defaults are dropped at every level of
 * nesting. Read finally flattens the top level into texts.
 */
using System.Collections;
using System.Globalization;
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Nodes;
using Google.Protobuf;
using Google.Protobuf.Reflection;
using Google.Protobuf.WellKnownTypes;

namespace Game.Platform.Reporting;

/// <summary>
/// Converts a protocol message into the parameters of an event. Each field with a value becomes a text; structured fields become JSON.
/// </summary>
internal static class MessageParameters
{
    private static readonly JsonSerializerOptions Plain = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    public static OrderedDictionary<string, string> Read(IMessage message)
    {
        var parameters = new OrderedDictionary<string, string>();
        // A text is taken without JSON quotes, while a number gives 5 and a list gives [1,2].
        foreach (var (name, value) in ReadFields(message))
            parameters.Add(name, value.GetValueKind() == JsonValueKind.String ? value.GetValue<string>() : value.ToJsonString(Plain));

        return parameters;
    }

    private static IEnumerable<(string Name, JsonNode Value)> ReadFields(IMessage message) =>
        from field in message.Descriptor.Fields.InFieldNumberOrder()
        let value = field.Accessor.GetValue(message)
        where !IsDefault(value)
        select (field.Name, Write(value, field));

    /// <summary>
    /// False, zero and the enum value 0 all convert to 0 and count as unset. A message that is
    /// present is kept even if it has no fields set, and becomes {}.
    /// </summary>
    private static bool IsDefault(object? value) => value switch
    {
        null => true,
        string text => text.Length == 0,
        IMessage => false,
        ByteString bytes => bytes.IsEmpty,
        ICollection items => items.Count == 0,
        _ => Convert.ToDouble(value, CultureInfo.InvariantCulture) == 0,
    };

    /// <summary>
    /// The order of cases matters: Struct and Timestamp are messages too, but need their standard
    /// JSON form. An enum number without a declared name is written as the number.
    /// </summary>
    private static JsonNode Write(object value, FieldDescriptor field) => value switch
    {
        IDictionary map => WriteMap(map, field.MessageType.FindFieldByNumber(2)),
        IList list => new JsonArray([.. list.Cast<object>().Select(item => Write(item, field))]),
        Struct or Timestamp => JsonNode.Parse(JsonFormatter.Default.Format((IMessage)value))!,
        IMessage message => new JsonObject(ReadFields(message).Select(static part => KeyValuePair.Create(part.Name, (JsonNode?)part.Value))),
        ByteString bytes => bytes.ToBase64(),
        System.Enum => field.EnumType.FindValueByNumber(Convert.ToInt32(value, CultureInfo.InvariantCulture))?.Name ?? value.ToString()!,
        _ => JsonSerializer.SerializeToNode(value, value.GetType())!,
    };

    /// <summary>
    /// In a map's entry type, field 1 is the key and field 2 the value; JSON needs the keys as
    /// texts.
    /// </summary>
    private static JsonObject WriteMap(IDictionary map, FieldDescriptor valueField)
    {
        var written = new JsonObject();
        foreach (DictionaryEntry entry in map)
            written.Add(Convert.ToString(entry.Key, CultureInfo.InvariantCulture)!, Write(entry.Value!, valueField));

        return written;
    }
}
