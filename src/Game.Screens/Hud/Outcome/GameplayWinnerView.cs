/*
 * Shows the end of a match in timed steps and lets the player leave it. Setup chooses the sounds
 * and the title, builds the cards and ends with Present, which activates the stage and starts the
 * tweens. Once the cards have faded in, LetGoOn sets CanLeave, the flag that gates Continue and
 * the focus on the name field. Meanwhile Update moves the cards below the animals in each frame in
 * which the camera shows the winners. After the very first match, Continue goes through TakeName,
 * which leaves only after the name has been changed; otherwise it leaves at once.
 */
using System.Globalization;
using System.Numerics;
using Engine.Input;
using Engine.Ui;
using Game.Account.Players;
using Game.Account.Routes;
using Game.Match.Cameras;
using Game.Match.Flow;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Metagame.Players;
using Game.Platform.Reporting;
using Game.Platform.Sound;
using Game.Platform.Texts;
using Game.Screens.Players;
using Game.Screens.Results;
using Game.Screens.Widgets;
using MatchType = Game.Match.Flow.MatchType;

namespace Game.Screens.Hud;

/// <summary>The results of all players of two teams. The player's own team is the blue one.</summary>
/// <param name="PointsById">The points of each player, by network id.</param>
public sealed record MatchOverview(IReadOnlyList<OverviewPromptPanelModel> Players, IReadOnlyDictionary<uint, long> PointsById, long BlueTeamScore, long RedTeamScore)
{
    public string Score => string.Create(CultureInfo.InvariantCulture, $"{BlueTeamScore} – {RedTeamScore}");
}

/// <summary>The interface around the winners on their stage: the title, a card for each winner, and the button to continue.</summary>
public sealed partial class GameplayWinnerView : UiBehaviour
{
    [Dependency] private partial MatchExit? Exit { get; }
    [Dependency] private partial InputState Input { get; }
    [Dependency] private partial GameCore? Core { get; }
    [Dependency] private partial MetagamePlayerClient Account { get; }
    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private static partial Screens Screens { get; }

    /// <summary>
    /// The delays count from Present: the panels slide from 1.5 to 2.0 seconds, the cards fade in
    /// from 2.5 to 2.8 seconds, and only then can CanLeave become true.
    /// </summary>
    private const float SecondsToFrame = 1.5f;
    private const float SecondsToCards = 2.5f;
    private const float SlideDuration = 0.5f;
    private const float CardsDuration = 0.3f;
    private const float SecondsOfCalm = 0.7f;
    private const string MusicSwitch = "tdm_music";
    private const float WidthOfCard = 268;
    private const float BetweenCards = 14;

    /// <summary>Width of the space for a button, or for the winner's items, in each of the lower corners.</summary>
    private const float WidthOfCorner = 460;

    private const float WidthOfButton = 400;

    private const float HeightOfCorner = 162;
    private const float HeightOfCards = 44;

    [Field] private DeathmatchStylesheet _deathmatchStylesheet = null!;
    [Part] private SceneObject _stage = null!;
    [Part] private RectTransform _top = null!;
    [Part] private RectTransform _bottom = null!;
    [Part] private CanvasGroup _stats = null!;
    [Part] private HorizontalLayoutGroup _cards = null!;
    [Part] private OverviewPromptView _overview = null!;
    [Part] private PlayerNameRequestView _name = null!;

    [Bind] public partial string Title { get; set; } = "";
    [Bind] public partial Color TitleColor { get; set; } = Color.White;

    /// <summary>The player's own position after a defeat, so that another player's victory is not mistaken for the own one.</summary>
    [Bind] public string OwnPlace => HasLost && Exit?.Result.Value is { } own ? Localize("player_death_message", own.Match.RankPosition) : "";

    [Bind] public partial bool HasLost { get; set; }

    /// <summary>The winners from left to right, in their order on the stage.</summary>
    [Bind] public partial IReadOnlyList<WinnerCard> Winners { get; set; } = [];

    /// <summary>The items of the first winner.</summary>
    [Bind] public partial ItemsData Items { get; set; }

    [Bind] public bool HasItems => Items.HasAny;

    /// <summary>The overview of the match; none outside of deathmatches.</summary>
    [Bind] public partial MatchOverview? Overview { get; set; }

    [Bind] public partial bool ShowsOverview { get; set; }

    /// <summary>
    /// Stays false until the cards have faded in, and is false again while a chosen name is being
    /// sent, so that a second press of the button does nothing.
    /// </summary>
    [Bind] public partial bool CanLeave { get; set; }

    /// <summary>Whether the player chooses a name now, after winning the very first match.</summary>
    [Bind] public bool AsksForName => GameCore.Enabled && Core is { RefereeHolder.MatchType: MatchType.TutorialOnboarding };

    /// <param name="winners">The players on the stage.</param>
    public void Setup(MatchFinishedStruct data, MatchFinishedPlayerStruct[] winners, PlayerGameResultType result, bool isDeathmatch, bool hasTeamWon, MatchOverview? overview)
    {
        // The defeat music needs both a lost result and a team that has not won. A player with a
        // lost result whose team won still hears the victory music.
        SoundsManager.SetSwitch(MusicSwitch, result == PlayerGameResultType.Loser && !hasTeamWon ? "match_defeat" : "match_victory");

        // Stopped first, because a piece that is already playing would ignore the changed switch.
        SoundsManager.PlayMusic(SoundType.None);
        SoundsManager.PlayMusic(SoundType.MusicTdmStart, SoundType.MusicTdmStop);
        SoundsManager.SetState("Combat", "Win");
        // Outside of deathmatches only a winner gets the stylesheet's color; every other title is
        // white. With no winners, FirstOrDefault yields a default struct, so the title is
        // localized without a name.
        var (key, color) = isDeathmatch ? _deathmatchStylesheet.GetCustomizationFromResult(result) : (TitleKey(data, result, hasTeamWon), result == PlayerGameResultType.Winner ? _deathmatchStylesheet.GetCustomizationFromResult(result).Color : Color.White);
        (Title, TitleColor, Overview, HasLost) = (Localize(key, TextProcessingMode.AllUpperCase, winners.FirstOrDefault().PlayerName), color, overview, result == PlayerGameResultType.Loser && !isDeathmatch);
        if (overview != null)
            _overview.Setup(overview.Players, overview.BlueTeamScore, overview.RedTeamScore);

        var hasMvp = data.HasMvp && !data.IsDraw;
        // The cards are sorted by place on the stage, not by rank, because PlaceCards lays them
        // out from left to right. Points are null without an overview, but 0 for a winner who is
        // missing from its dictionary.
        WinnerCard[] cards =
        [
            .. from winner in winners.Index()
               orderby GameplayCameraController.PlaceOf(winner.Index)
               select new WinnerCard(winner.Item, hasMvp && winner.Item.PlayerNetId == data.MvpNetId, winner.Item.IsLocalPlayer(), overview?.PointsById.GetValueOrDefault(winner.Item.PlayerNetId))
               {
                   // An empty id means that no friend request is offered: for guards, for the
                   // player's own card, and for all cards while the player is choosing a name.
                   // Bots keep their id here.
                   StrangerId = AsksForName || winner.Item.IsGuard || winner.Item.IsLocalPlayer() ? "" : winner.Item.PlayerId ?? "",
               },
        ];
        // The explanation goes to the leftmost stranger who is not a bot. If there is none, this
        // is null and no card is marked.
        var stranger = Array.Find(cards, static card => card is { StrangerId.Length: > 0, Player.IsBot: false });
        // Compared by reference, because records compare by value and two cards with equal
        // contents would both be marked.
        Winners = [.. cards.Select(card => card with { IsFirstStranger = ReferenceEquals(card, stranger) })];
        // Takes the first entry of the unsorted array, which need not be the leftmost card.
        Items = data.GuardWon || winners is not [var first, ..] ? default : ItemsData.CreateItemsData(first.PlayerItems ?? [], first.PlayerLoadoutSize);
        Present();
    }

    /// <summary>
    /// The order of the cases matters: a victory of the guards comes before any own result, and the
    /// own victory before that of the team. Null or empty winners end as a draw.
    /// </summary>
    private static string TitleKey(MatchFinishedStruct data, PlayerGameResultType result, bool hasTeamWon) =>
        data.GuardWon ? "guards_won"
        : result == PlayerGameResultType.Winner ? "victory"
        : hasTeamWon ? "own_team_won"
        : data.Winners is { Length: > 1 } ? "champions_of_the_zoo"
        : data.Winners is { Length: 1 } ? "champion_of_the_zoo"
        : "match_draw";

    protected override void Awake() => _stage.SetActive(false);

    protected override void Update()
    {
        if (ShowsOverview && Input.WasPressed(Key.Escape))
            ToggleOverview();

        var camera = GameplayCameraController.Main;
        if (_stage.ActiveSelf && camera.Exists() && camera.IsShowingWinners)
            PlaceCards(camera.FindWinners());
    }

    /// <summary>Moves each card below its animal, and higher up if it would cover the corners.</summary>
    private void PlaceCards((Vector2 First, Vector2 Last) winners)
    {
        if (!CanvasPoints.TryFindLocal(RectTransform, winners.First, out var first) || !CanvasPoints.TryFindLocal(RectTransform, winners.Last, out var last))
            return;

        // At least 1, so that a single card does not divide by zero. Three cards have two gaps.
        var gaps = Math.Max(Winners.Count - 1, 1);
        // For example, a canvas 1920 wide with three cards leaves 1920 - 28 - 804 = 1088, or 544
        // for each gap.
        var room = RectTransform.Size.X - 2 * BetweenCards - Winners.Count * WidthOfCard;
        // With the outer animals at -300 and 300, three cards get 600 / 2 - 268 = 32 between them.
        // The inner Max keeps the upper limit from falling below the lower one on a narrow canvas,
        // where Clamp would throw.
        _cards.Spacing = Math.Clamp((last.X - first.X) / gaps - WidthOfCard, BetweenCards, Math.Max(room / gaps, BetweenCards));
        var width = Winners.Count * WidthOfCard + (Winners.Count - 1) * _cards.Spacing;
        var middle = (first.X + last.X) / 2;
        var corner = WidthOfCorner + (Overview != null ? WidthOfButton : 0);
        // Continuing the example, the cards are 868 wide and reach from -434 to 434. Without an
        // overview the right corner begins at 500 and they stay at height 44; with one it begins
        // at 100 and they rise to 206. The left corner counts only if items are shown there.
        var reachesCorner = middle + width / 2 > RectTransform.Size.X / 2 - corner || (HasItems && middle - width / 2 < WidthOfCorner - RectTransform.Size.X / 2);
        _cards.RectTransform.AnchoredPosition = new Vector2(middle, HeightOfCards + (reachesCorner ? HeightOfCorner : 0));
    }

    private void Present()
    {
        _stage.SetActive(true);
        Slide(_top, _top.Size.Y);
        Slide(_bottom, -_bottom.Size.Y);
        _stats.Alpha = 0;
        // LetGoOn runs at the end of the fade, so nobody can leave before having seen the cards.
        _stats.TweenFade(1, CardsDuration).Delay(SecondsToCards).OnComplete(LetGoOn);
        if (!AsksForName)
            return;

        ProposeName();
        LetWrite().Forget();
    }

    private void ProposeName() => _name.AskPlayerName(NameRules.RandomName(Localize("player"), static (from, to) => from + Runtime.Current.Random.Next(to - from)));

    private static void Slide(RectTransform panel, float height)
    {
        // The current position becomes the end of the slide, so the panel must be at rest when
        // this is called.
        var rest = panel.AnchoredPosition;
        panel.AnchoredPosition = rest + new Vector2(0, height);
        panel.TweenAnchoredMove(rest, SlideDuration).Delay(SecondsToFrame).Ease(Ease.OutCubic);
    }

    [Handler] public void ToggleOverview() => ShowsOverview = !ShowsOverview;

    private void LetGoOn() => CanLeave = Exit != null;

    /// <summary>
    /// Focuses the name field only after all keys were released for a moment, because the player may still press those of the fight.
    /// </summary>
    private async Task LetWrite()
    {
        var time = Runtime.Current.Time;
        var calmSince = time.UnscaledNow;
        await GameTask.Until(() =>
        {
            // Each frame with a key held restarts the wait of 0.7 seconds. Unscaled time keeps it
            // independent of slow motion or a pause.
            if (Input.IsAnyKeyHeld)
                calmSince = time.UnscaledNow;

            // Also ends when the view is destroyed, as the wait would otherwise go on without it;
            // hence the second check before the focus.
            return (CanLeave && time.UnscaledNow - calmSince >= SecondsOfCalm) || !this.Exists();
        });
        if (this.Exists())
            _name.FocusInputField();
    }

    [Handler]
    private void Continue()
    {
        if (!CanLeave)
            return;

        if (AsksForName)
            TakeName(_name.InputName.Trim()).Forget();
        else
            Exit?.Leave();
    }

    private async Task TakeName(string name)
    {
        // The name arrives trimmed, so one made of spaces counts as empty. The field gets a new
        // proposal, and CanLeave stays true for the next attempt.
        if (name.Length == 0)
        {
            ProposeName();
            await AskAgain("onboarding_name_not_valid_popup_title", "onboarding_name_not_valid_popup_message");
            return;
        }

        CanLeave = false;
        try
        {
            // The match is left only after this succeeds; a failure skips both the event and the
            // exit.
            await Account.ChangePlayerName(name);
            Analytics.Send(new Named(name));
            Exit?.Leave();
        }
        catch (Exception failure) when (failure is RequestException or OperationCanceledException)
        {
            // The player can try another name.
            Log.Error($"The name cannot be changed: {failure.Message}");
            CanLeave = true;
            // Only a name that the server refuses is explained to the player. Other request errors
            // and cancellations are just logged, and the button works again.
            if (failure is RequestException { Error: RequestError.UnprocessableEntity })
                await AskAgain("change_name_header", "change_name_not_allowed_error");
        }
    }

    /// <summary>Explains why the name was refused, and returns to the field.</summary>
    private async Task AskAgain(string title, string reason)
    {
        await Screens.Tell(title, reason);
        if (this.Exists())
            _name.FocusInputField();
    }

    [AnalyticsEvent("ChangeName")]
    private sealed record Named(string Name);
}
