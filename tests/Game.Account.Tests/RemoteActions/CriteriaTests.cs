using Game.Account.RemoteActions;
using Google.Protobuf;
using Protos;

namespace Game.Account.Tests.RemoteActions;

public sealed class CriteriaTests : ILiveOpsCriteriaFieldFetcher, ICriteriaContext
{
    private readonly List<string> _reports = [];
    private readonly CriteriaFieldFetcher _fetcher;
    private readonly TriggerEvent _trigger = new("Won", new Dictionary<string, string> { ["place"] = "2", ["animal"] = "fox", ["first"] = "True" });

    public CriteriaTests() => _fetcher = new CriteriaFieldFetcher(this, this);

    long ICriteriaContext.Now => 1000;
    string ICriteriaContext.Platform => "linux";

    [Theory]
    [InlineData("5 $GT 10", false)]
    [InlineData("10 $GT 9", true)]
    [InlineData("abc $EQ abc", true)]
    [InlineData("$ $EQ $", true)]
    [InlineData("!event.place $LEQ 3", true)]
    [InlineData("!event.animal $NEQ fox", false)]
    [InlineData("!event.first $EQ true", true)]
    [InlineData("!event.gold $LT 3", false)]
    [InlineData("3 $GT !event.gold", true)]
    [InlineData("$LENGTH *animals $GT 2", false)]
    [InlineData("3 $GT $LENGTH *animals", true)]
    [InlineData("$MAX *animals $EQ fox", true)]
    [InlineData("$MIN *animals $EQ cat", true)]
    [InlineData("$MAX *none $EQ 1", false)]
    [InlineData("*animals $CONTAINS fox", true)]
    [InlineData("*animals $NCONTAINS owl", true)]
    [InlineData("~profile.trophies $GEQ 240", true)]
    [InlineData("~profile.eventEnergy.amount $EQ 4", true)]
    [InlineData("~name $EQ 12", false)]
    [InlineData("!counter.days.7.actions.015 $EQ 715", true)]
    [InlineData("!counter.sessions.1.triggers.Won $EQ 1", true)]
    [InlineData("!random.percentage $LT 99", true)]
    [InlineData("!system.platform $EQ linux", true)]
    [InlineData("!system.timestamp $EQ 1,000", true)]
    public void A_criterion_holds_or_does_not(string criterion, bool holds) => Assert.Equal(holds, Calculate(criterion.Split(' ')));

    [Theory]
    [InlineData("", "should have just one result operand")]
    [InlineData("1 2", "should have just one result operand")]
    [InlineData("true", "should have bool result")]
    [InlineData("1 $gt 2", "unknown operator: $gt")]
    [InlineData("1 $GT", "binary operator requires at least two operands")]
    [InlineData("$LENGTH", "unary operator requires at least one operand")]
    [InlineData("$LENGTH 1 $GT 2", "Lengthoperator requires an list operand")]
    [InlineData("1 $CONTAINS 1", "left operand should be a list")]
    [InlineData("1 $LT 2 $LT 3", "right operand should be a field")]
    [InlineData("~unknown $LT 3", "left operand should be a field")]
    [InlineData("~profile.eventEnergy $LT 3", "left operand should be a field")]
    [InlineData("1 $LT !counter.days.x.actions.15", "right operand should be a field")]
    [InlineData("1 $LT !counter.sessions.3.triggers.match.end", "right operand should be a field")]
    [InlineData("1 $LT !nobody", "right operand should be a field")]
    public void A_criterion_without_sense_says_why(string criterion, string mistake) =>
        Assert.Equal(mistake, Assert.Throws<MalformedCriteriaException>(() => Calculate(criterion.Split(' ', StringSplitOptions.RemoveEmptyEntries))).Message);

    [Fact]
    public void What_nobody_knows_or_cannot_be_compared_is_reported()
    {
        Calculate("1", "$GEQ", "true");
        Calculate("*animals", "$CONTAINS", "3");
        Calculate("!event.gold", "$EQ", "3");
        _fetcher.Fetch("~unknown", null);
        Assert.Equal(
            ["ra:operation-type-mismatch == 1 True", "ra:operation-type-mismatch > 1 True", "ra:operation-type-mismatch == cat 3", "ra:unknown-trigger-param Won gold", "ra:criteria-field-not-found ~unknown NULL"],
            _reports);
    }

    double ICriteriaContext.GetRandom() => 0.99999;
    long ICriteriaContext.Count(string key, bool isAction, long window, bool isInDays) => isAction ? 100 * window + int.Parse(key) : window;

    void ICriteriaContext.Report(string eventId, params ReadOnlySpan<(string Key, string Value)> parameters)
    {
        var report = eventId;
        foreach (var (key, value) in parameters)
            report += key.EndsWith("type") ? "" : $" {value}";

        _reports.Add(report);
    }

    CriteriaField? ILiveOpsCriteriaFieldFetcher.Fetch(string name) => name == "name" ? CriteriaField.OfText("12") : null;

    IReadOnlyList<CriteriaField>? ILiveOpsCriteriaFieldFetcher.FetchArray(string name) => name switch
    {
        "animals" => [CriteriaField.OfText("cat"), CriteriaField.OfText("fox")],
        "none" => [],
        _ => null,
    };

    IMessage? ILiveOpsCriteriaFieldFetcher.AutoFetch(string name) => name == "profile" ? new DataPlayer { Trophies = 240, EventEnergy = new EventEnergy { Amount = 4 } } : null;

    private bool Calculate(params string[] operation) => new CriteriaCalculator(_fetcher, this).Calculate(_trigger, operation);
}
