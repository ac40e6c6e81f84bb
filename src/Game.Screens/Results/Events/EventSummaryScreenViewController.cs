using Engine.Ui;
using Game.Account;
using Game.Account.Events;
using Game.Match.Animals;
using Game.Metagame;
using Game.Screens.Events;
using Game.Screens.Navigation;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Results;

/// <summary>Shows the progress in the special event, or the progress that was missed. It comes before the summary of a match.</summary>
[Screen]
public sealed partial class EventSummaryScreenViewController : SceneViewControllerImplementation<EventSummaryScreenView>, IAbout<SummaryScreenModel>
{
    [Dependency] private static partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private partial ViewControllerFactory Factory { get; }
    [Dependency] private partial EventsAttributesObject Looks { get; }
    [Dependency] private partial RewardPictures Pictures { get; }

    private SummaryScreenModel _model = null!;

    [Bind] public EventSummaryScreenModel Summary => _model.Event!;
    [Bind] public string Name => Localize(Attributes.EventNameLocalizationKey);
    [Bind] public Sprite? Flag => Attributes.EventFlagIcon is var flag && flag.Exists() ? flag : Attributes.EventCardIconImage;
    [Bind] public MilestoneProgress? Progress => Summary.Progress;
    [Bind] public IReadOnlyList<EventTaskCounter> Counters => Summary.TaskCounters;
    [Bind] public IReadOnlyList<Reward> RewardsToCollect => Summary.RewardsToCollect;
    [Bind] public IReadOnlyList<Reward> LostRewards => Summary.LostRewards;

    /// <summary>Whether the match was none of the event's, so that its points do not count.</summary>
    [Bind] public bool AreLost => !Summary.IsEventMatch;

    [Bind] public int Milestone => Progress?.Index ?? 0;
    [Bind] public CharacterObject? Animal => Pictures.Characters.GetCharacterByKey(_model.CharId, Caches.InventoryCache.GetMetagameCharacter(_model.CharId)?.ActiveSkin ?? 0);
    [Bind] public PreviewPose Pose => Summary is { IsEventMatch: true, TotalMatchScore: > 0 } ? PreviewPose.Win : PreviewPose.Store;

    Type IAbout.ModelType => typeof(SummaryScreenModel);

    void IAbout.Take(object model) => _model = (SummaryScreenModel)model;

    /// <summary>
    /// Whether the screen shows: after each match that counts for the event, and once after another match, so that the player learns of the prizes.
    /// </summary>
    public static bool IsDue(SummaryScreenModel result) =>
        result.Event is { } summary && (summary.IsEventMatch || (summary.TotalMatchScore > 0 && !summary.Event.HasReachedAllMilestones() && !Caches.LiveOpsEventsCache.HasSeenLostEventSummaryScreen));

    protected override void Present()
    {
        base.Present();
        Caches.LiveOpsEventsCache.HasSeenLostEventSummaryScreen |= !Summary.IsEventMatch;
        ViewInstance.Present(hasPrizes: RewardsToCollect.Count + LostRewards.Count > 0);
    }

    /// <summary>Ignores the back key: the only way is on to the match's summary.</summary>
    protected override void OnBackPressed()
    {
    }

    private EventAttributes Attributes => Looks.GetAttributes(Summary.Event.Pack);

    [Handler] private void Continue() => Wireframe.PresentGameplay(Factory.Create<SummaryScreenViewController>(_model));

    [Sample]
    private static void Sample(PlayerAccount account)
    {
        account.Inventory.Data.SelectedCharId = "lion";
        account.Inventory.Data.Characters.Add(new DataCharacter { Id = "lion" });
        account.Inventory.Touch();
    }

    [Sample]
    private static SummaryScreenModel Sample() => ResultSamples.Finish(isEventMatch: true);
}
