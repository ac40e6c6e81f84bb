using System.Globalization;
using Google.Protobuf;
using Google.Protobuf.Reflection;
using Google.Protobuf.WellKnownTypes;

namespace Game.Account.RemoteActions;

/// <summary>Finds mistakes in a criterion by evaluating it with sample values (linter).</summary>
public sealed class RulesCheck : ILiveOpsCriteriaFieldFetcher, ICriteriaContext
{
    private string? _warning, _mismatch;

    private RulesCheck()
    {
    }

    long ICriteriaContext.Now => 0;
    string ICriteriaContext.Platform => "linux";

    /// <summary>Converts operands and operators to text. In JSON, numbers may have no quotes.</summary>
    public static string[] ReadOperation(IEnumerable<Value> tokens) => [.. tokens.Select(static token => token.KindCase switch
    {
        Value.KindOneofCase.NumberValue => token.NumberValue.ToString(CultureInfo.InvariantCulture),
        Value.KindOneofCase.BoolValue => token.BoolValue ? "true" : "false",
        _ => token.StringValue,
    })];

    /// <summary>Describes the mistake in a criterion, as the end of a sentence about it; null if it is valid.</summary>
    /// <param name="consequence">The consequence of a criterion that cannot be evaluated, such as "never holds".</param>
    public static string? FindMistake(IReadOnlyList<string> operation, string consequence)
    {
        var check = new RulesCheck();
        try
        {
            new CriteriaCalculator(new CriteriaFieldFetcher(check, check), check).Calculate(new TriggerEvent(""), operation);
            return check._mismatch;
        }
        catch (MalformedCriteriaException mistake)
        {
            return $"{consequence}: {check._warning ?? (operation.Any(IsComparison) ? mistake.Message : "it compares nothing, as it has no operator such as \"$EQ\"")}.";
        }
    }

    /// <summary>True for an operator, also a misspelt one, that does not belong to a single list.</summary>
    private static bool IsComparison(string token) => token is ['$', _, ..] and not ("$LENGTH" or "$MIN" or "$MAX");

    double ICriteriaContext.GetRandom() => 0;

    /// <summary>Returns a sample value of the field's type. For an unknown type, a value that can be compared with anything.</summary>
    CriteriaField ILiveOpsCriteriaFieldFetcher.Fetch(string name) => AccountFields.FindField(name)?.FieldType switch
    {
        null or FieldType.String or FieldType.Enum or FieldType.Message or FieldType.Bytes => CriteriaField.None,
        FieldType.Bool => new CriteriaField(truth: false),
        _ => new CriteriaField(0),
    };

    IReadOnlyList<CriteriaField> ILiveOpsCriteriaFieldFetcher.FetchArray(string name) => [CriteriaField.None];
    IMessage? ILiveOpsCriteriaFieldFetcher.AutoFetch(string name) => null;

    void ICriteriaContext.Warn(string message) => _warning ??= message;

    void ICriteriaContext.Report(string eventId, params ReadOnlySpan<(string Key, string Value)> parameters)
    {
        if (eventId != CriteriaCalculator.TypeMismatch)
            return;

        var types = new List<string>();
        foreach (var (key, value) in parameters)
        {
            if (key.EndsWith("_type", StringComparison.Ordinal))
                types.Add(value switch { nameof(Double) => "a number", nameof(Boolean) => "true or false", _ => "a text" });
        }

        _mismatch ??= $"compares {string.Join(" with ", types)}.";
    }
}
