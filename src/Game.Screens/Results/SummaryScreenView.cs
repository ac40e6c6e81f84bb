using Engine.Ui;
using Game.Platform.Sound;
using Game.Screens.Characters;
using Game.Screens.Navigation;

namespace Game.Screens.Results;

/// <summary>Shows the rewards of a match in small steps.</summary>
public sealed partial class SummaryScreenView : CanvasView
{
    [Part] private CanvasGroup _matchResults = null!;
    [Part] private CanvasGroup _chestPanel = null!;
    [Part] private CanvasGroup _progress = null!;
    [Part] private CanvasGroup _navigation = null!;
    [Part] private CharacterPedestal _pedestal = null!;
    [Part] private SummaryMatchResultsView _results = null!;
    [Part] private SummaryChestsView _chests = null!;
    [Part] private SummaryDailyMissionsView _missions = null!;
    [Part] private OverviewPromptView _overview = null!;
    [Part] private MultiplierView _multiplier = null!;

    public SummaryMatchResultsView Results => _results;
    public SummaryChestsView Chests => _chests;
    public SummaryDailyMissionsView Missions => _missions;
    public CharacterPedestal Pedestal => _pedestal;
    public OverviewPromptView Overview => _overview;

    /// <summary>Shows the factor by which an ad has multiplied the gold, and then counts the gold up.</summary>
    public async Task Multiply(int multiplier)
    {
        await _multiplier.Play(multiplier);
        if (this.Exists())
            _results.PlayMultiplyRewardsAnimations(multiplier);
    }

    /// <summary>Starts the animations.</summary>
    /// <param name="trophiesDelta">The trophies that the pedestal adds.</param>
    /// <param name="showProgress">Called when the missions and events appear.</param>
    /// <param name="ended">Called when everything has appeared.</param>
    public void Present(int trophiesDelta, Action showProgress, Action ended)
    {
        SoundsManager.SetState("Combat", "None");

        // The same music continues at home.
        SoundsManager.PlayMusic(SoundType.MusicMetagameStart, SoundType.MusicMetagameStop);
        foreach (var section in (CanvasGroup[])[_matchResults, _chestPanel, _progress, _navigation])
            section.Hide();

        StartRoutine(Celebrate(trophiesDelta, showProgress, ended));
    }

    private IEnumerator<Wait> Celebrate(int trophiesDelta, Action showProgress, Action ended)
    {
        // The animal shows first, and the player gets a moment to look at it.
        yield return Engine.Wait.Seconds(1);
        _matchResults.Enter();
        yield return Engine.Wait.Seconds(0.4f);
        yield return Engine.Wait.Seconds(_results.PlayGoldAnimations());
        yield return Engine.Wait.Seconds(_results.PlayBattlePassPointsAnimations());
        _chestPanel.Enter();
        yield return Engine.Wait.Seconds(0.2f);
        _results.PlayStarsAnimations(_chests.TargetStars);
        _chests.PlaySlotsFullAnimation();
        yield return Engine.Wait.Seconds(0.6f);
        _chests.PlayWonChestAnimation();
        yield return Engine.Wait.Seconds(0.2f);
        _progress.Enter();
        yield return Engine.Wait.Seconds(0.35f);
        _missions.PlayProgressBarAnimation();
        showProgress();
        yield return Engine.Wait.Seconds(0.15f);
        _results.PlayTrophiesAnimations(_pedestal.RectTransform);
        yield return Engine.Wait.Seconds(0.55f);
        _pedestal.AddTrophiesAnimation(trophiesDelta);
        _navigation.Enter();
        yield return Engine.Wait.Seconds(0.55f);
        ended();
    }
}
