/*
 * Runs a celebration in two steps: first the league, then the animals and items that are new in
 * it. Present starts the timer in TurnToNews, and either the timer or a tap calls ShowNews,
 * whichever comes first. ShowsNews records that step, so that it happens once. A league without
 * news has only the first step, and a tap then goes straight to the base class.
 */
using System.Globalization;
using Engine.Ui;
using Game.Account;
using Game.Account.AbTests;
using Game.Metagame;
using Game.Metagame.Leagues;
using Game.Platform.Sound;
using Game.Screens.Characters;
using Game.Screens.Navigation;
using Game.Screens.Widgets;

namespace Game.Screens.Leagues;

/// <summary>A league that the player has reached.</summary>
public sealed record NewLeague(int League);

/// <summary>Celebrates a league, and then shows the new contents of its chests. A tap continues.</summary>
[Screen, Ceremony("LeagueCelebration")]
public sealed partial class LeagueCelebrationViewController : CelebrationController<LeagueCelebrationView>, IAbout<NewLeague>
{
    /// <summary>
    /// With news the celebration lasts 2.6 + 8 = 10.6 seconds, without any 2.6 + 0.4 = 3.
    /// </summary>
    private const float SecondsOfArrival = 2.6f, SecondsOfNews = 8, SecondsWithoutNews = 0.4f;

    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial RewardPictures Pictures { get; }
    [Dependency] private partial AssetDatabase Assets { get; }

    [Bind] public NewLeague Model { get; private set; } = null!;

    /// <summary>Whether the new contents are shown, after the league itself.</summary>
    [Bind] public partial bool ShowsNews { get; private set; }

    [Bind] public string Title => Localize("league_n", Model.League);
    [Bind] public LeagueObject? Land => Assets.Load<LeaguesConfigObject>("LeaguesConfigData")!.GetLeagueObject(Model.League);

    /// <summary>Whether the multiplier of rewards changes with the league.</summary>
    [Bind] public bool HasMultiplier => Caches.Account.IsEconomyGroupOne && NewMultiplier != OldMultiplier;
    /// <summary>
    /// League 1 has none before it and is compared with itself, so HasMultiplier is false there.
    /// The invariant culture keeps the decimal point the same in all languages.
    /// </summary>
    [Bind] public string OldMultiplier => string.Create(CultureInfo.InvariantCulture, $"x{Caches.Account.Config.LeagueConfig.GetLeagueMultiplier(Math.Max(Model.League - 1, 1))}");
    [Bind] public string NewMultiplier => string.Create(CultureInfo.InvariantCulture, $"x{Caches.Account.Config.LeagueConfig.GetLeagueMultiplier(Model.League)}");

    /// <summary>
    /// Animals without a photo are left out, and so do not count as news either.
    /// </summary>
    [Bind]
    public IReadOnlyList<Sprite> Animals =>
        [.. Caches.Account.Config.CharacterConfig.GetCharsForLeague(Model.League).Select(character => Pictures.FindPhoto(character.Id, 0)).OfType<Sprite>()];

    [Bind] public IReadOnlyList<string> Items => [.. Caches.ItemCache.GetItemsForLeague(Model.League).Select(static item => item.Key)];

    private bool HasNews => Animals.Count + Items.Count > 0;

    protected override float Seconds => SecondsOfArrival + (HasNews ? SecondsOfNews : SecondsWithoutNews);

    protected override SoundType Sound => SoundType.LeagueCelebrationIn;

    Type IAbout.ModelType => typeof(NewLeague);
    void IAbout.Take(object model) => Model = (NewLeague)model;

    protected override void Present()
    {
        base.Present();
        TurnToNews().Forget();
    }

    protected override void OnSkip()
    {
        // The first tap only brings the news forward. The base class handles the tap once the news
        // is visible, or if there is none.
        if (ShowsNews || !HasNews)
            base.OnSkip();
        else
            ShowNews();
    }

    private async Task TurnToNews()
    {
        await GameTask.Delay(SecondsOfArrival);
        // Checked again after the delay, as the view may be gone by now, or a tap may have shown
        // the news already. A second call would repeat the sound.
        if (ViewInstance.Exists() && HasNews && !ShowsNews)
            ShowNews();
    }

    private void ShowNews()
    {
        ShowsNews = true;
        SoundsManager.Play(SoundType.LeagueCelebrationOut, ViewInstance.SceneObject);
    }

    [Sample] private static void Sample(PlayerAccount account) => CharacterSamples.Furnish(account);
    [Sample] private static NewLeague Sample() => new(4);
}

/// <summary>The view in the landscape of a league.</summary>
public sealed partial class LeagueCelebrationView : CanvasView;
