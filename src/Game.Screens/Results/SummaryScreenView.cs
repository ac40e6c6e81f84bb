using Engine.Ui;
using Game.Platform.Sound;
using Game.Screens.Characters;
using Game.Screens.Navigation;

namespace Game.Screens.Results;

/// <summary>Celebrates what a match has brought, in small steps.</summary>
public sealed partial class SummaryScreenView : CanvasView
{
    private const float SecondsToEnter = 0.35f;
    private const float EntersFrom = 0.8f;

    [Part] private CanvasGroup _characters = null!;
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

    /// <summary>Shows by how much an ad has multiplied the gold, and then counts that.</summary>
    public async Task Multiply(int multiplier)
    {
        await _multiplier.Play(multiplier);
        if (this.Exists())
            _results.PlayMultiplyRewardsAnimations(multiplier);
    }

    /// <summary>Begins the celebration.</summary>
    /// <param name="trophiesDelta">What the pedestal counts.</param>
    /// <param name="ended">Called when everything is there.</param>
    public void Present(int trophiesDelta, Action ended)
    {
        SoundsManager.SetState("Combat", "None");
        foreach (var section in (CanvasGroup[])[_characters, _matchResults, _chestPanel, _progress, _navigation])
            section.Alpha = 0;

        StartRoutine(Celebrate(trophiesDelta, ended));
    }

    private IEnumerator<Wait> Celebrate(int trophiesDelta, Action ended)
    {
        yield return Engine.Wait.Seconds(0.4f);
        Enter(_characters);
        yield return Engine.Wait.Seconds(1);
        Enter(_matchResults);
        yield return Engine.Wait.Seconds(0.4f);
        yield return Engine.Wait.Seconds(_results.PlayGoldAnimations());
        yield return Engine.Wait.Seconds(_results.PlayBattlePassPointsAnimations());
        Enter(_chestPanel);
        yield return Engine.Wait.Seconds(0.2f);
        _results.PlayStarsAnimations(_chests.TargetStars);
        _chests.PlaySlotsFullAnimation();
        yield return Engine.Wait.Seconds(0.6f);
        _chests.PlayWonChestAnimation();
        yield return Engine.Wait.Seconds(0.2f);
        Enter(_progress);
        yield return Engine.Wait.Seconds(0.35f);
        _missions.PlayProgressBarAnimation();
        yield return Engine.Wait.Seconds(0.15f);
        _results.PlayTrophiesAnimations(_pedestal.RectTransform);
        yield return Engine.Wait.Seconds(0.55f);
        _pedestal.AddTrophiesAnimation(trophiesDelta);
        Enter(_navigation);
        yield return Engine.Wait.Seconds(0.55f);
        ended();
    }

    private static void Enter(CanvasGroup section)
    {
        section.TweenFade(1, SecondsToEnter / 2);
        section.Transform.LocalScale = new System.Numerics.Vector3(EntersFrom);
        ((RectTransform)section.Transform).TweenScale(1, SecondsToEnter).Ease(Ease.OutBack).For(section);
    }
}
