using System.Globalization;
using System.Text.Json;

namespace Game.Account.RemoteActions;

/// <summary>The rules document: which actions follow which events, under which criteria.</summary>
/// <remarks>Operators edit it while players play. Invalid parts are ignored, and the rest is used.</remarks>
public sealed record ApiConfig
{
    private static readonly JsonDocumentOptions Reading = new() { AllowTrailingCommas = true, CommentHandling = JsonCommentHandling.Skip };

    /// <summary>The triggers by event name.</summary>
    public IReadOnlyDictionary<string, Trigger> Triggers { get; private init; } = new OrderedDictionary<string, Trigger>();

    /// <summary>The criteria by id, as lists of operands and operators.</summary>
    public IReadOnlyDictionary<int, IReadOnlyList<string>> Criteria { get; private init; } = new OrderedDictionary<int, IReadOnlyList<string>>();

    public IReadOnlyDictionary<int, Action> Actions { get; private init; } = new OrderedDictionary<int, Action>();

    /// <exception cref="JsonException">The text is not valid JSON.</exception>
    public static ApiConfig Parse(string text)
    {
        using var document = JsonDocument.Parse(text, Reading);
        var root = document.RootElement;
        return new ApiConfig
        {
            Triggers = ToTable(GetList(root, "triggers"), static trigger => GetText(trigger, "event_name"), ReadTrigger),
            Criteria = ToTable(GetList(root, "criteria"), GetId, static criterion => ReadOperation(criterion)),
            Actions = ToTable(GetList(root, "actions"), GetId, static action => new Action(GetId(action), GetText(action, "type") ?? "", GetText(action, "payload"), Find(action, "composable") is { ValueKind: JsonValueKind.True })),
        };
    }

    /// <summary>The rules of all triggers.</summary>
    public IEnumerable<Rule> ListRules() => Triggers.Values.SelectMany(static trigger => trigger.Rules ?? []);

    private static Trigger ReadTrigger(JsonElement trigger) =>
        new(GetId(trigger), GetText(trigger, "event_name")!, GetList(trigger, "rules")?.Where(static rule => rule.ValueKind == JsonValueKind.Object).Select(ReadRule).ToList());

    private static Rule ReadRule(JsonElement rule) =>
        new(GetId(rule), GetList(rule, "criteria")?.Select(GetId).ToList() ?? [], Find(rule, "action") is { } action ? GetId(action) : 0);

    private static IReadOnlyList<string> ReadOperation(JsonElement criterion) => [.. (GetList(criterion, "operation") ?? []).Select(static token => ToText(token) ?? "")];

    /// <summary>If keys are repeated, the last entry wins.</summary>
    private static OrderedDictionary<TKey, TValue> ToTable<TKey, TValue>(IEnumerable<JsonElement>? list, Func<JsonElement, TKey?> findKey, Func<JsonElement, TValue> read) where TKey : notnull
    {
        var table = new OrderedDictionary<TKey, TValue>();
        foreach (var element in list ?? [])
        {
            if (element.ValueKind == JsonValueKind.Object && findKey(element) is { } key)
                table[key] = read(element);
        }

        return table;
    }

    private static JsonElement? Find(JsonElement element, string name) =>
        element.ValueKind == JsonValueKind.Object && element.TryGetProperty(name, out var member) ? member : null;

    private static IEnumerable<JsonElement>? GetList(JsonElement element, string name) =>
        Find(element, name) is { ValueKind: JsonValueKind.Array } list ? list.EnumerateArray() : null;

    private static string? GetText(JsonElement element, string name) => Find(element, name) is { } member ? ToText(member) : null;

    private static int GetId(JsonElement element) =>
        GetText(element, "id") is { } text && int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var id) ? id : 0;

    /// <summary>Accepts numbers and truth values with and without quotes.</summary>
    private static string? ToText(JsonElement element) => element.ValueKind switch
    {
        JsonValueKind.String => element.GetString(),
        JsonValueKind.Number or JsonValueKind.True or JsonValueKind.False => element.GetRawText(),
        _ => null,
    };

    /// <param name="Rules">In the order in which they are tried; null if the document has no list of them.</param>
    public sealed record Trigger(int Id, string EventName, IReadOnlyList<Rule>? Rules);

    /// <param name="Criteria">The ids of the criteria, all of which must hold.</param>
    /// <param name="Action">The id of the action that follows.</param>
    public sealed record Rule(int Id, IReadOnlyList<int> Criteria, int Action);

    /// <param name="Type">"liveops-popup", or another action that the game knows.</param>
    /// <param name="Payload">The action's parameters, usually as JSON.</param>
    /// <param name="IsComposable">True if the action also runs when another one has already followed the same event.</param>
    public sealed record Action(int Id, string Type, string? Payload, bool IsComposable);
}
