using System.Globalization;
using Engine.Ui;
using Game.Metagame;
using Game.Platform.Sound;
using Game.Platform.Texts;
using Game.Platform.Tweens;
using Game.Screens.Hud;
using Game.Screens.Widgets;
using MatchType = Game.Match.Flow.MatchType;

namespace Game.Screens.Results;

/// <summary>Shows the rewards of a match, one after the other.</summary>
public sealed partial class SummaryMatchResultsView : UiBehaviour
{
    private const float SecondsOfPrestige = 1.2f;
    private const float SecondsOfLeague = 0.6f;
    private const float SecondsOfPoints = 0.3f;
    private const float SecondsOfStep = 0.3f;
    private const float SecondsToBonusStars = 0.6f;
    private const float SecondsBetweenStars = 0.06f;
    private const float SecondsToPop = 0.3f;
    private const float PopFrom = 0.2f;
    private const float SecondsOfStarsFlight = 1.5f;

    [Dependency] private static partial AssetDatabase Assets { get; }
    [Dependency] private static partial MetagameCacheCollection Caches { get; }

    [Field] private StarsAnimated[] _stars = [];
    [Field] private StarsAnimated[] _bonusStars = [];
    [Part] private BonusCoinsComponent _leagueBonus = null!;
    [Part] private BonusCoinsComponent _prestigeBonus = null!;
    [Part] private BonusCoinsComponent _subscriptionBonus = null!;
    [Part] private RectTransform _coins = null!;
    [Part] private RectTransform _trophies = null!;
    [Part] private SceneObject _battlePass = null!;
    [Part] private SceneObject _shield = null!;

    [Bind] public partial SummaryScreenModel? Model { get; private set; }

    /// <summary>The gold that the animation has counted so far.</summary>
    [Bind] public partial int Coins { get; private set; }

    [Bind] public partial int Trophies { get; private set; }

    [Bind] public string CoinsText => $"+{CurrencyTexts.FormatCurrencyValues(Coins)}";

    /// <summary>Explains the amount: gold is paid for the time survived only, which nobody would guess after a victory.</summary>
    [Bind] public string CoinsReason => IsGoldOfDayWon ? Localize("match_gold_all_won") : Localize("match_gold", TimeSpan.FromSeconds(Model?.SecondsLasted ?? 0).ToString(@"m\:ss", CultureInfo.InvariantCulture));

    [Bind] public bool IsGoldOfDayWon => Model is { IsGoldOfDayWon: true };

    [Bind] public string TrophiesText => Trophies.ToString("+0;-0;+0", CultureInfo.InvariantCulture);

    /// <summary>
    /// Key of the trophies' label. The first victories are worth much more than later ones, and the label says that it is a welcome bonus.
    /// In a deathmatch, players have no place.
    /// </summary>
    [Bind, TextKey]
    public string TrophiesKey => Model switch
    {
        { MatchType: MatchType.TutorialMatch } => "match_trophies_welcome",
        { Match.TrophiesDelta: > 0 and var won } when Model.TrophiesDelta > won => "match_trophies_more",
        { IsDeathmatch: true } => "trophies",
        _ => "match_trophies",
    };

    [Bind] public string KillsText => (Model?.Match.Kills ?? 0).ToString(CultureInfo.InvariantCulture);
    [Bind] public string BattlePassText => $"+{Model?.BattlePassPoints ?? 0}";

    /// <summary>The player's league during the match.</summary>
    [Bind] public int League => Model?.League ?? 0;

    /// <summary>Whether the match ended with bonus stars, which were not counted while it ran.</summary>
    [Bind] public bool HasPresent => Model is { BonusStars: > 0 } && !ShowsNext;

    /// <summary>Whether the bonus stars still show beside those that the match has counted.</summary>
    [Bind] public partial bool ShowsPresent { get; private set; }

    /// <summary>Whether a chest is complete, and the stars that are left count for the next one.</summary>
    [Bind] public partial bool ShowsNext { get; private set; }

    [Bind] public string StarsText => ShowsNext ? Localize("match_stars_left") : Localize(StarCount == 1 ? "match_star" : "match_stars", StarCount);

    [Bind] public bool HasStars => StarCount > 0;

    private int StarCount => Model?.Match.ChestUnitsGained ?? 0;

    /// <param name="showsLeagueBonus">Adds the league's bonus in an animation. Otherwise the gold contains it from the beginning.</param>
    public void Setup(SummaryScreenModel model, bool showsLeagueBonus)
    {
        (Model, Trophies, ShowsNext) = (model, model.Match.TrophiesDelta, false);
        Coins = model.Gold.GoldByTimeSurvived + (showsLeagueBonus ? 0 : model.Gold.GoldPerLeagueBonus);
        _leagueBonus.SceneObject.SetActive(false);
        _prestigeBonus.SceneObject.SetActive(false);
        _subscriptionBonus.SceneObject.SetActive(false);
        _battlePass.SetActive(false);
        _shield.SetActive(false);
        Fill(_stars, model.WonStars);
        Fill(_bonusStars, model.BonusStars);
        ShowsPresent = model.BonusStars > 0;
    }

    [Handler]
    private void ExplainPass()
    {
        var points = Caches.Account.Config.BattlePassRoadConfig.PointsPerKill;
        TooltipView.Explain((RectTransform)_battlePass.Transform, Localize("battle_pass_points"), Localize(points == 1 ? "battle_pass_points_tooltip" : "battle_pass_points_tooltip_plural", points), AnchorType.Bottom);
    }

    /// <summary>Adds the bonuses to the gold.</summary>
    /// <returns>The seconds that the next animation should wait.</returns>
    public float PlayGoldAnimations()
    {
        var gold = Model!.Gold;
        var isLeagueDue = Coins == gold.GoldByTimeSurvived && gold.GoldPerLeagueBonus > 0;
        if (isLeagueDue || gold.GoldPerPrestigeBonus > 0 || gold.GoldPerVIPBonus > 0)
            StartRoutine(AddBonuses(gold, isLeagueDue));

        return (gold.GoldPerPrestigeBonus > 0 ? SecondsOfPrestige : 0) + (isLeagueDue ? SecondsOfLeague : 0);
    }

    /// <inheritdoc cref="PlayGoldAnimations"/>
    public float PlayBattlePassPointsAnimations()
    {
        if (Model!.BattlePassPoints < 1)
            return 0;

        _battlePass.SetActive(true);
        Pop((RectTransform)_battlePass.Transform);
        return SecondsOfPoints;
    }

    /// <summary>Lets the stars fly to the chest, if the player had a free place for a chest.</summary>
    /// <param name="targets">The places of the stars at the chest.</param>
    public void PlayStarsAnimations(IReadOnlyList<StarsAnimated> targets)
    {
        if (!Model!.HadEmptyChestSlot)
            return;

        Send(_stars, Model.WonStars, targets, Model.PreviousStars, delay: 0);
        Send(_bonusStars, Model.BonusStars, targets, Model.PreviousStars + Model.WonStars, SecondsToBonusStars);
        ShowsPresent = false;
        var total = Model.PreviousStars + Model.WonStars + Model.BonusStars;
        if (total > targets.Count + 1)
            StartRoutine(LeaveStarsOfNextChest(targets.Count + 1 - Model.PreviousStars));
    }

    /// <summary>Lets won trophies fly to the animal, after a promotion has multiplied them. After a loss that a shield has limited, the shield shows.</summary>
    public void PlayTrophiesAnimations(RectTransform target)
    {
        if (Model!.TrophiesDelta != Model.Match.TrophiesDelta)
            Tween.Value(Trophies, Model.TrophiesDelta, SecondsOfLeague, value => Trophies = (int)value).Delay(SecondsOfStep).For(this);

        if (Model.TrophiesDelta > Model.Match.TrophiesDelta && Model.Match.TrophiesDelta < 0)
        {
            _shield.SetActive(true);
            Pop((RectTransform)_shield.Transform);
            return;
        }

        if (Model.TrophiesDelta <= 0)
            return;

        var flight = Assets.Load<CurrenciesToTargetAnimator>()!.SceneObject.Instantiate(GetComponentInParent<Canvas>()!.SceneObject).GetComponent<CurrenciesToTargetAnimator>()!;
        flight.SetOrigin(_trophies);
        flight.Setup(
            Assets.Load<Sprite>("trophy")!, target, () => Model.TrophiesDelta,
            onFirstHit: () => SoundsManager.Play(SoundType.TrophyTweenParticle, SceneObject),
            onLastHit: flight.SceneObject.Destroy);
        flight.Play();
    }

    /// <summary>Multiplies the gold after the player has watched an ad.</summary>
    public void PlayMultiplyRewardsAnimations(int multiplier) => Count(Model!.Gold.TotalGoldReceived * multiplier);

    private static void Pop(RectTransform shown)
    {
        shown.LocalScale = new System.Numerics.Vector3(PopFrom);
        shown.TweenScale(1, SecondsToPop).Ease(Ease.OutBack).For(shown);
    }

    private void Count(int coins)
    {
        Tween.Value(Coins, coins, SecondsOfStep, value => Coins = (int)value).For(this);
        _coins.LocalScale = System.Numerics.Vector3.One;
        _coins.TweenScale(1.15f, SecondsOfStep / 2).Loops(2, LoopMode.Yoyo).For(_coins);
    }

    /// <param name="sent">The number of stars that have gone into the complete chest.</param>
    private IEnumerator<Wait> LeaveStarsOfNextChest(int sent)
    {
        yield return Wait.Seconds(SecondsOfStarsFlight);
        ShowsNext = true;
        for (var i = 0; i < Math.Min(sent, _stars.Length); i++)
            _stars[i].SceneObject.SetActive(false);

        for (var i = 0; i < Math.Min(sent - Model!.WonStars, _bonusStars.Length); i++)
            _bonusStars[i].SceneObject.SetActive(false);
    }

    private IEnumerator<Wait> AddBonuses(GoldMetadata gold, bool isLeagueDue)
    {
        var total = gold.GoldByTimeSurvived + gold.GoldPerLeagueBonus;
        foreach (var (badge, multiplier, amount, isDue) in new[]
        {
            (_leagueBonus, gold.LeagueMultiplier, 0, isLeagueDue),
            (_prestigeBonus, gold.MultiplierPerPrestige, gold.GoldPerPrestigeBonus, gold.GoldPerPrestigeBonus > 0),
            (_subscriptionBonus, gold.MultiplierPerVIP, gold.GoldPerVIPBonus, gold.GoldPerVIPBonus > 0),
        })
        {
            if (!isDue)
                continue;

            total += amount;
            badge.Setup(MathF.Round(multiplier, 2));
            badge.SceneObject.SetActive(true);
            Pop(badge.RectTransform);
            yield return Wait.Seconds(SecondsOfStep);
            Count(total);
            yield return Wait.Seconds(SecondsOfStep);
        }
    }

    private static void Fill(StarsAnimated[] stars, int count)
    {
        for (var i = 0; i < stars.Length; i++)
        {
            stars[i].SceneObject.SetActive(i < count);
            stars[i].SetFilled();
        }
    }

    private static void Send(StarsAnimated[] from, int count, IReadOnlyList<StarsAnimated> targets, int first, float delay)
    {
        for (var i = 0; i < count && first + i <= targets.Count; i++)
        {
            if (first + i == targets.Count)
            {
                // The last star completes the chest and has no place of its own. Further stars stay here, and count for the next chest.
                if (i < from.Length)
                    from[i].SetAlpha(0);

                continue;
            }

            var wait = delay + SecondsBetweenStars * i;
            if (i >= from.Length)
            {
                // The player has won more stars than the view can show, so this star appears directly at the chest.
                targets[first + i].DoFillAnim(wait);
                continue;
            }

            targets[first + i].DoComeFrom(from[i], wait, onComplete: null, useTranslateX: false);
            from[i].SetAlpha(0);
        }
    }
}
