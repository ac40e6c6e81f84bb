using System.Globalization;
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

    /// <summary>Whether all of them hold. One that makes no sense does not, and is told to whoever runs the server.</summary>
    public bool Hold(IEnumerable<ListValue> criteria, TriggerEvent? trigger = null)
    {
        foreach (var criterion in criteria)
        {
            string[] operation = [.. criterion.Values.Select(Write)];
            try
            {
                if (!_calculator.Calculate(trigger, operation))
                    return false;
            }
            catch (MalformedCriteriaException mistake)
            {
                Warn($"\"{string.Join(' ', operation)}\" never holds: {mistake.Message}");
                return false;
            }
        }

        return true;
    }

    public void Warn(string message) => _visit.Shared<JourneyBook>().Report(message);

    /// <summary>Numbers may stand without quotes.</summary>
    public static string Write(Value token) => token.KindCase switch
    {
        Value.KindOneofCase.NumberValue => token.NumberValue.ToString(CultureInfo.InvariantCulture),
        Value.KindOneofCase.BoolValue => token.BoolValue ? "true" : "false",
        _ => token.StringValue,
    };
}
