/*
 * Shows the mastery road of one animal, and celebrates a newly reached prestige title when the
 * screen opens. Show swaps the road and the animal together, and Present falls back to the
 * selected animal if none was chosen before. The banner reads a step's title and pictures, and its
 * click leads to ExplainTitle.
 */
using Engine.Ui;
using Game.Account;
using Game.Match.WorldHud;
using Game.Platform.Preferences;
using Game.Screens.Characters;
using Game.Screens.Measurements;
using Game.Screens.Prestige;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.TrophyRoad;

/// <summary>An animal's road, with the animal beside it.</summary>
[Screen, Measured(Segment = "MasteryView")]
public sealed partial class MasteryViewController() : RoadController<MasteryView>("mastery", "MasteryCollectButton")
{
    /// <summary>
    /// The empty ID means that no animal has been chosen yet; Present relies on it.
    /// </summary>
    [Bind] public partial MasteryRoad Road { get; private set; } = new("");
    [Bind] public partial ShownCharacter Animal { get; private set; } = new("");
    [Bind] public IReadOnlyList<RoadFriend> Friends => [.. RoadFriend.On(Road, friend => friend.CharScores.GetValueOrDefault(Road.CharId))];

    [Bind] public bool IsLocked => !Animal.IsOwned;
    [Bind] public PedestalState PedestalState => Animal.IsOwned ? PedestalState.Simple : Animal.PedestalState;

    /// <summary>The name for analytics, which contains the animal.</summary>
    public override string ScreenName => $"{base.ScreenName}_{Road.CharId}";

    protected override Road ShownRoad => Road;

    /// <summary>Shows the road of another animal.</summary>
    internal void Show(string charId)
    {
        if (Road.CharId == charId)
            return;

        (Road, Animal) = (new MasteryRoad(charId), new ShownCharacter(charId));
        // A hidden view is not scrolled; this happens when Show runs before the screen is
        // presented.
        if (ViewInstance.SceneObject.ActiveInHierarchy)
            ViewInstance.LookAt(Road.Goal);
    }

    protected override void Present()
    {
        // Keeps an animal that was chosen through Show earlier. This precedes the base call, so
        // that the road is set by then.
        if (Road.CharId.Length == 0)
            Show(Caches.InventoryCache.SelectedCharId);

        base.Present();
        CelebrateTitle().Forget();
    }

    /// <summary>
    /// Concerns the selected animal, which can differ from the one whose road is shown.
    /// </summary>
    private async Task CelebrateTitle()
    {
        if (!Caches.InventoryCache.HasReachedNewPrestigeTitle() || Caches.InventoryCache.GetSelectedCharacter() is not { } animal)
            return;

        if (Caches.Account.Config.PrestigeConfig.GetTierForTitle(animal.PrestigeTitle) is { } tier)
            await Screens.Open<NewPrestigeTitleAnimationViewController>(new NewPrestigeTitle(tier, animal.Id));

        // Marked as seen only after the animation has been awaited, but also when the title has no
        // tier and nothing was shown.
        PlayerPreferences.ReachedAPrestigeTitle();
        Caches.InventoryCache.SetupHasSeenPrestigeAnimations();
    }

    [Handler]
    private void ExplainTitle(RoadStep step)
    {
        // A step at the master threshold without a prestige title has a name but no explanation,
        // so a click on it does nothing.
        if (step is MasteryStep { Prestige: not PrestigeTitle.None } title)
            Screens.Open<PrestigeInfoPopupViewController>(new PrestigeQuestion(title.Prestige, Road.CharId)).Forget();
    }

    [Handler]
    private void ExplainSafety() => TooltipView.Explain(ViewInstance.Safe, Localize("trophy_drop_protection"), Localize("trophy_drop_protection_description"), AnchorType.Bottom);

    [Sample] private static void Sample(PlayerAccount account) => RoadSamples.Furnish(account);
}

public sealed partial class MasteryView : RoadView
{
    [Part] public RectTransform Safe { get; private set; } = null!;
}

/// <summary>The title that a step brings: <c>&lt;PrestigeBanner step="{this}" onClick="ExplainTitle"/&gt;</c>.</summary>
public sealed partial class PrestigeBanner : Button
{
    [Dependency] private partial PrestigeConfigObject Looks { get; }
    [Dependency] private partial RewardPictures Pictures { get; }

    [Bind] public partial RoadStep? Step { get; set; }

    [Bind] public string Title => Shown?.TitleName ?? "";
    [Bind] public Sprite? Face => Shown is { } step ? Pictures.FindFace(step.Animal) : null;

    /// <summary>The title's frame; null for masters, who have none.</summary>
    [Bind] public Sprite? Frame => Shown is { } step ? Looks[step.Prestige].Frame : null;

    /// <summary>
    /// Null for steps of other roads, which leaves the title empty and both pictures null.
    /// </summary>
    private MasteryStep? Shown => Step as MasteryStep;
}
