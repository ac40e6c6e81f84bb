using Google.Protobuf;
using Google.Protobuf.WellKnownTypes;

namespace Game.Account.RemoteActions;

/// <summary>Finds in a rules document what its writer cannot have meant (linter).</summary>
public sealed class RulesCheck : ILiveOpsCriteriaFieldFetcher, ICriteriaContext
{
    private static readonly CriteriaField Any = new(1);

    private readonly CriteriaCalculator _calculator;

    private RulesCheck() => _calculator = new CriteriaCalculator(new CriteriaFieldFetcher(this, this), this);

    long ICriteriaContext.Now => 0;
    string ICriteriaContext.Platform => "linux";

    public static IEnumerable<string> FindMistakes(ApiConfig rules)
    {
        var check = new RulesCheck();
        foreach (var (id, operation) in rules.Criteria)
        {
            if (check.FindMistake(operation) is { } mistake)
                yield return $"criterion {id} is always true: {mistake}";
        }

        foreach (var trigger in rules.Triggers.Values)
        {
            foreach (var rule in trigger.Rules ?? [])
            {
                if (!rules.Actions.ContainsKey(rule.Action))
                    yield return $"rule {rule.Id} does nothing: there is no action {rule.Action}";

                foreach (var criterion in rule.Criteria.Where(criterion => !rules.Criteria.ContainsKey(criterion)))
                    yield return $"rule {rule.Id} is left out: there is no criterion {criterion}";
            }

            foreach (var twice in (trigger.Rules ?? []).GroupBy(static rule => rule.Id).Where(static group => group.Count() > 1))
                yield return $"two rules for {trigger.EventName} have the id {twice.Key}, so only the first counts";
        }
    }

    /// <summary>Why a criterion cannot be worked out; none when it can.</summary>
    public static string? FindMistake(IEnumerable<Value> operation) =>
        new RulesCheck().FindMistake([.. operation.Select(static token => token.HasStringValue ? token.StringValue : token.ToString())]);

    double ICriteriaContext.GetRandom() => 0;
    CriteriaField ILiveOpsCriteriaFieldFetcher.Fetch(string name) => Any;
    IReadOnlyList<CriteriaField> ILiveOpsCriteriaFieldFetcher.FetchArray(string name) => [Any];
    IMessage? ILiveOpsCriteriaFieldFetcher.AutoFetch(string name) => null;

    private string? FindMistake(IReadOnlyList<string> operation)
    {
        try
        {
            _calculator.Calculate(new TriggerEvent(""), operation);
            return null;
        }
        catch (MalformedCriteriaException mistake)
        {
            return mistake.Message;
        }
    }
}
