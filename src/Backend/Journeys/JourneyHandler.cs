using Backend.Hosting;
using Backend.Matches;
using Backend.Web;
using Game.Account.Connection;
using Game.Account.Journeys;
using Game.Account.RemoteActions;
using Game.Account.Routes;
using Google.Protobuf;
using Google.Protobuf.WellKnownTypes;
using Protos;

namespace Backend.Journeys;

/// <summary>Shows a player a series of popups over several days. Each one is
/// triggered by an event, and the next waits until the player has seen it.</summary>
/// <remarks>A player gets at most one such popup after each match, however many journeys are running.</remarks>
internal sealed class JourneyHandler(Visit visit) : IHttpHandler, IMatchPart
{
    private const string PopupType = "popup";
    private const int Hour = 60 * 60;

    private const int MaxWaitSeconds = 24 * Hour;

    /// <summary>Clients report a few events after each match.</summary>
    private static readonly RateLimit Events = new(100, 300);

    /// <summary>Writes default values too: an empty field means that no popup follows, while a missing one means nothing.</summary>
    private static readonly JsonFormatter Formatter = new(JsonFormatter.Settings.Default.WithFormatDefaultValues(true));

    private readonly JourneyBook _book = visit.Shared<JourneyBook>();
    private readonly JourneyCriteria _criteria = new(visit);

    private JourneyRecord Record => visit.Account.Get<JourneyRecord>().Data;

    /// <summary>The next step of each of the player's journeys, longest waiting first.</summary>
    private IEnumerable<(PlannedJourney Journey, JourneyProgress Progress, JourneyStep Step)> Steps =>
        from journey in _book.Read().Journeys
        let progress = Record.Journeys.GetValueOrDefault(journey.Id)
        where progress != null
        let step = journey.Steps.FirstOrDefault(step => !progress.Passed.Contains(step.Popup))
        where step != null
        orderby progress.Since
        select (journey, progress, step);

    [HttpRoute("GET", "/api/v1/player/", Purpose = PlayerPass.LiveOps)]
    public async Task<HttpAnswer> Tell(HttpCall call)
    {
        if (!call.Rest.EndsWith("/journeys", StringComparison.Ordinal))
            return HttpAnswer.Refuse(404);

        if (call.Query.GetValueOrDefault("eligibility") == bool.TrueString)
            SetOut();

        return Answer(Describe());
    }

    [HttpRoute("POST", "/api/v1/evaluate/", Purpose = PlayerPass.LiveOps)]
    public async Task<HttpAnswer> Evaluate(HttpCall call)
    {
        const string End = "/sync";
        if (!call.Rest.EndsWith(End, StringComparison.Ordinal))
            return HttpAnswer.Refuse(404);

        visit.Limit("journeys", Events);
        GoOn(new TriggerEvent(call.Rest[..^End.Length], call.Read<EvaluateJourneyArgs>().EventParameters));
        return Answer(Describe());
    }

    /// <remarks>Idempotent, since a client that did not receive the answer retries.</remarks>
    [HttpRoute("PATCH", "/api/v1/journey-instances/progress/", Purpose = PlayerPass.LiveOps)]
    public async Task<HttpAnswer> Confirm(HttpCall call)
    {
        var (id, progress) = Record.Journeys.FirstOrDefault(journey => journey.Value.Passed.Append(journey.Value.Due).Any(popup => NameOf(journey.Key, popup) == call.Rest));
        if (progress == null)
            return HttpAnswer.Refuse(404);

        if (NameOf(id, progress.Due) == call.Rest)
        {
            Pass(progress, progress.Due);
            visit.Send(JourneyPushes.Changed, Describe());
        }

        return Answer(new ConfirmJourneyAction { ActionId = call.Rest, PlayerId = visit.Player.Id });
    }

    /// <summary>Allows the next popup, as a match has ended.</summary>
    public void Leave(PlayerExitArgs result)
    {
        if (!Record.HasPopup)
            return;

        Record.HasPopup = false;
        Touch();
    }

    /// <summary>The id of an action, by which the client confirms it.</summary>
    private static string NameOf(string journey, string popup) => $"{journey}:{popup}";

    private static HttpAnswer Answer(IMessage message) => HttpAnswer.Of(Formatter.Format(message), HttpAnswer.Json);

    private void Touch() => visit.Account.Get<JourneyRecord>().Touch();

    private void SetOut()
    {
        foreach (var journey in _book.Read().Journeys)
        {
            if (Record.Journeys.ContainsKey(journey.Id) || !_criteria.Hold(journey.Criteria))
                continue;

            Record.Journeys[journey.Id] = new JourneyProgress { Since = visit.Now };
            Touch();
        }
    }

    private void GoOn(TriggerEvent trigger)
    {
        PassKnown();
        if (Record.HasPopup || Steps.Any(IsHeldUp))
            return;

        foreach (var (_, progress, step) in Steps)
        {
            if (step.Event != trigger.EventName || !IsTime(progress, step) || !_criteria.Hold(step.Criteria, trigger))
                continue;

            (progress.Due, progress.Since, Record.HasPopup) = (step.Popup, visit.Now, true);
            Touch();
            return;
        }
    }

    /// <summary>True while the player has not seen a popup that is due. After a day it is
    /// taken back, in case no client can show it, and waits for its event again.</summary>
    private bool IsHeldUp((PlannedJourney Journey, JourneyProgress Progress, JourneyStep Step) one)
    {
        if (one.Progress.Due != one.Step.Popup || visit.Now - one.Progress.Since < MaxWaitSeconds)
            return one.Progress.Due == one.Step.Popup;

        (one.Progress.Due, one.Progress.Since) = ("", visit.Now);
        Touch();
        return false;
    }

    private bool IsTime(JourneyProgress progress, JourneyStep step) => visit.Now - progress.Since >= step.Hours * Hour;

    /// <summary>Skips popups about things that the player has already done.</summary>
    private void PassKnown()
    {
        while (Steps.FirstOrDefault(one => one.Step.Done.Count > 0 && _criteria.Hold(one.Step.Done)) is { Progress: { } progress, Step: var step })
            Pass(progress, step.Popup);
    }

    private void Pass(JourneyProgress progress, string popup)
    {
        progress.Passed.Add(popup);
        (progress.Due, progress.Since) = ("", visit.Now);
        Touch();
    }

    private DataPlayerJourney Describe()
    {
        PassKnown();
        var state = new DataPlayerJourney { Events = new ListValue() };
        foreach (var (journey, progress, step) in Steps)
        {
            var isDue = progress.Due == step.Popup;
            state.Actions.Add(new JourneyAction
            {
                ActionId = NameOf(journey.Id, step.Popup),
                ActionType = PopupType,
                Payload = new Struct { Fields = { ["id"] = Value.ForString(step.Popup) } }.ToString(),
                Execute = isDue,
            });
            if (!isDue && IsTime(progress, step) && !state.Events.Values.Any(known => known.StringValue == step.Event))
                state.Events.Values.Add(Value.ForString(step.Event));
        }

        return state;
    }
}
