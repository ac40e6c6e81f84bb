using Backend.Hosting;
using Backend.Web;
using Game.Account.Configuration;

namespace Backend.Journeys;

/// <summary>The journeys as whoever runs the server has written them in "journeys.json".</summary>
internal sealed class JourneyBook(World world)
{
    public const string File = "journeys.json";

    private readonly EditedPlans _plans = world.Get<EditedPlans>();
    private readonly HashSet<string> _reported = [];
    private JourneyPlan _plan = new();
    private EditedJson? _json;

    /// <summary>Finds popups and events that there are not: such a step would hold up all players who come to it.</summary>
    public static IReadOnlyList<EditedCheck> Check(KnownNames names) =>
    [
        EditedCheck.Of<JourneyStep>(step => [.. names.CheckPopup(JourneyStep.PopupFieldNumber, step.Popup), .. names.CheckEvent(JourneyStep.EventFieldNumber, step.Event)]),
    ];

    /// <remarks>While somebody is halfway through a change, the last text that made sense holds.</remarks>
    public JourneyPlan Read()
    {
        if (_plans.Read(File) is not { Content: not null } json || json == _json)
            return _plan;

        _json = json;
        _reported.Clear();
        return _plan = (JourneyPlan)json.ToMessage();
    }

    /// <summary>Tells of a mistake once for each text, since every player meets it again and again.</summary>
    public void Report(string mistake)
    {
        if (_reported.Add(mistake))
            world.Options.Report($"{File}: {mistake}", null);
    }
}
