/*
 * Keeps the parsed journey plan in memory and supplies the checks that find mistakes in the edited
 * file. Read asks EditedPlans for the file's present state and converts it to a JourneyPlan when
 * there is new valid content. Check compares popups, events and operands with the known names,
 * while CheckParts needs no names and looks for duplicates and impossible criteria. Both sets of
 * checks read a criterion through RulesCheck.ReadOperation, as JourneyCriteria does when it
 * evaluates one for a player.
 */
using Backend.Hosting;
using Backend.RemoteActions;
using Backend.Web;
using Game.Account.Configuration;
using Game.Account.RemoteActions;
using Google.Protobuf.WellKnownTypes;

namespace Backend.Journeys;

/// <summary>Reads the journeys that operators edit in "journeys.json".</summary>
internal sealed class JourneyBook(World world)
{
    public const string File = "journeys.json";

    private readonly EditedPlans _plans = world.Get<EditedPlans>();
    private JourneyPlan _plan = new();
    /// <summary>
    /// The content from which _plan was made; it is null until a valid file has been read, and Read
    /// compares against it to avoid converting the same content again.
    /// </summary>
    private EditedJson? _json;

    /// <summary>Finds popups, events and operands that do not exist. A step with such a mistake would block all players who reach it.</summary>
    public static IReadOnlyList<EditedCheck> Check(KnownNames names)
    {
        // There is one operand check for each field that holds criteria, so that a mistake is
        // reported at the field where it occurs.
        var (start, step, done) = (Operands(PlannedJourney.CriteriaFieldNumber), Operands(JourneyStep.CriteriaFieldNumber), Operands(JourneyStep.DoneFieldNumber));
        return
        [
            EditedCheck.Of<PlannedJourney>(journey => Find(start, journey.Criteria)),
            EditedCheck.Of<JourneyStep>(one => [.. names.CheckPopup(JourneyStep.PopupFieldNumber, one.Popup), .. names.CheckEvent(JourneyStep.EventFieldNumber, one.Event), .. Find(step, one.Criteria), .. Find(done, one.Done), .. one.Criteria.SelectMany(criterion => names.CheckParameters(JourneyStep.CriteriaFieldNumber, one.Event, RulesCheck.ReadOperation(criterion.Values)))]),
        ];

        OperandCheck Operands(int field) => new(names, field, isOnServer: true);

        static IEnumerable<EditedMistake> Find(OperandCheck operands, IEnumerable<ListValue> criteria) => criteria.SelectMany(criterion => operands.Find(RulesCheck.ReadOperation(criterion.Values)));
    }

    /// <summary>Finds criteria that never hold, and duplicate journeys and steps.</summary>
    public static IReadOnlyList<EditedCheck> CheckParts() =>
    [
        EditedCheck.Once<PlannedJourney, string>(PlannedJourney.IdFieldNumber, static journey => journey.Id, static journey => $"another journey has the id \"{journey.Id}\", and players on one of them are on both."),
        EditedCheck.Of<PlannedJourney>(static journey => FindNonsense(PlannedJourney.CriteriaFieldNumber, journey.Criteria)),
        EditedCheck.Of<PlannedJourney>(static journey => journey.Steps.GroupBy(static step => step.Popup).Where(static same => same.Count() > 1)
            .Select(static same => new EditedMistake(PlannedJourney.StepsFieldNumber, $"two steps have the popup \"{same.Key}\", and only the first comes."))),
        EditedCheck.Of<JourneyStep>(static step => [.. FindNonsense(JourneyStep.CriteriaFieldNumber, step.Criteria), .. FindNonsense(JourneyStep.DoneFieldNumber, step.Done)]),
    ];

    /// <summary>
    /// Yields one mistake for each criterion that FindMistake objects to, quoting its values joined
    /// by spaces; a null result means nothing was found.
    /// </summary>
    private static IEnumerable<EditedMistake> FindNonsense(int field, IEnumerable<ListValue> criteria) =>
        from criterion in criteria
        let operation = RulesCheck.ReadOperation(criterion.Values)
        let mistake = RulesCheck.FindMistake(operation, "never holds")
        where mistake != null
        select new EditedMistake(field, $"\"{string.Join(' ', operation)}\" {mistake}");

    /// <remarks>If the edited file is invalid, the last valid plan is returned.</remarks>
    public JourneyPlan Read()
    {
        // The earlier plan stays in three cases: Read gives null, the content is invalid, or
        // nothing has changed. Before the first valid content, that plan is an empty one without
        // journeys.
        if (_plans.Read(File) is not { Content: not null } json || json == _json)
            return _plan;

        _json = json;
        return _plan = (JourneyPlan)json.ToMessage();
    }
}
