using Backend.Hosting;
using Game.Account.RemoteActions;
using Google.Protobuf.WellKnownTypes;

namespace Backend.Journeys;

/// <summary>Evaluates the criteria of journeys for one player.</summary>
internal sealed class JourneyCriteria : ICriteriaContext
{
    private readonly Visit _visit;
    private readonly CriteriaCalculator _calculator;

    public JourneyCriteria(Visit visit)
    {
        _visit = visit;
        _calculator = new CriteriaCalculator(new CriteriaFieldFetcher(new AccountFields(visit.Account, () => visit.Now), this), this);
    }

    public long Now => _visit.Now;
    public double GetRandom() => _visit.Random.NextDouble();

    /// <summary>True if all criteria hold. Invalid criteria do not hold, nor do criteria about an animal that the player does not own.</summary>
    public bool Hold(IEnumerable<ListValue> criteria, TriggerEvent? trigger = null)
    {
        try
        {
            return criteria.All(criterion => _calculator.Calculate(trigger, RulesCheck.ReadOperation(criterion.Values)));
        }
        catch (MalformedCriteriaException)
        {
            // The mistake was already reported when the file was read.
            return false;
        }
    }
}
