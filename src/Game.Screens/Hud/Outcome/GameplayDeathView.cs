using System.Globalization;
using Engine.Ui;
using Game.Account.Players;
using Game.Match.Animals;
using Game.Match.Flow;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Platform.Texts;
using Game.Screens.Results;

namespace Game.Screens.Hud;

/// <summary>The card after a player's death: the final position, the killer, and the killer's items.</summary>
public sealed partial class GameplayDeathView : UiBehaviour
{
    [Dependency] private partial MatchExit? Exit { get; }

    private const float SecondsToFall = 0.9f;
    private const float SecondsToShow = 0.3f;

    [Part] private CanvasGroup _card = null!;
    [Part] private RectTransform _sheet = null!;

    private Action? _continue;

    [Bind] public partial string Place { get; set; } = "";

    /// <summary>Whether team mates of the player are still alive.</summary>
    [Bind] public partial bool TeamFightsOn { get; set; }

    /// <summary>The label of the position. In team modes, every team member has an own position.</summary>
    [Bind, TextKey] public partial string PlaceKey { get; set; } = "death_place";

    /// <summary>The position of the team, once all its members are dead.</summary>
    [Bind] public partial int TeamPlace { get; set; }

    /// <summary>The number of fighters at the beginning, including guards and team mates.</summary>
    [Bind] public partial string Fighters { get; set; } = "";

    /// <summary>The text below the position: that of the team if it is known, otherwise the number of fighters.</summary>
    [Bind] public string PlaceNote => TeamPlace > 0 ? Localize("death_team_place", TeamPlace) : Fighters;

    [Bind] public partial string KillerName { get; set; } = "";

    /// <summary>The id by which players can find the killer again; empty if it is unknown, and for guards and the arena.</summary>
    [Bind] public partial string KillerId { get; set; } = "";

    /// <summary>The killer's animal; none if the arena has killed the player.</summary>
    [Bind] public partial CharacterObject? Killer { get; set; }

    /// <summary>Whether the killer's animal is there. It comes with the card, so that the player sees whom he hears cheer.</summary>
    [Bind] public bool ShowsKiller => HasFallen && Killer.Exists();

    /// <summary>Whether the player's animal has fallen, so that the card appears.</summary>
    [Bind] public partial bool HasFallen { get; private set; }

    /// <summary>The picture of the deadly part of the arena.</summary>
    [Bind] public partial Sprite? Fire { get; set; }

    [Bind] public partial bool IsGuard { get; set; }

    [Bind] public partial ItemsData Items { get; set; }

    /// <summary>Whether the killer's animal can have a primal instinct.</summary>
    [Bind] public partial bool HasInstinctSlot { get; set; }

    [Bind] public partial Sprite? Instinct { get; set; }

    [Bind] public bool HasItems => Items.HasAny;

    /// <summary>Whether the player's result is known.</summary>
    [Bind] public bool HasResult => Result != null;

    [Bind] public string Trophies => Write(Result?.TrophiesDelta);
    [Bind] public string Gold => Write(Result?.Gold.TotalGoldReceived);

    /// <summary>Whether the daily limit of gold is reached, which explains a small amount.</summary>
    [Bind] public bool IsGoldOfDayWon => Result is { IsGoldOfDayWon: true };

    /// <summary>The stars from the match.</summary>
    [Bind] public string Stars => Result is { HadEmptyChestSlot: true, WonStars: > 0 } ? Write(Result.WonStars) : "";

    /// <summary>The additional stars for newcomers.</summary>
    [Bind] public string PresentStars => Result is { HadEmptyChestSlot: true, BonusStars: > 0 } ? Write(Result.BonusStars) : "";

    private SummaryScreenModel? Result => Exit?.Result.Value;

    public bool IsShown => _card.SceneObject.ActiveSelf;

    /// <summary>Whether the card is visible, some time after the death.</summary>
    public bool HasAppeared => IsShown && _card.Alpha > 0;

    /// <summary>Shows the card after a delay, so that the player first sees the animal fall.</summary>
    /// <param name="fighters">The number of fighters at the beginning; 0 if it is unknown.</param>
    public void Setup(int currentPlace, int fighters, Action continueCallback)
    {
        PlaceKey = GameCore.Enabled && GameCore.TeamManager is { TeamSize: > 1 } ? "death_own_place" : "death_place";
        Fighters = fighters > 0 ? Localize("death_place_of", fighters) : "";
        Place = currentPlace.ToString(CultureInfo.InvariantCulture);
        _continue = continueCallback;
        if (IsShown)
            return;

        _card.SceneObject.SetActive(true);
        Tween.After(SecondsToFall, () => HasFallen = true).For(this);

        // Somebody who is still shooting would press "Continue" unseen.
        (_card.Alpha, _card.Interactable) = (0, false);
        _card.TweenFade(1, SecondsToShow).Delay(SecondsToFall).OnComplete(() => _card.Interactable = true);
        _sheet.LocalScale = new System.Numerics.Vector3(0.8f);
        _sheet.TweenScale(1, SecondsToShow).Delay(SecondsToFall).Ease(Ease.OutBack);
    }

    /// <param name="death">The report of the death.</param>
    /// <param name="killer">The killer's profile; none if the client has never met the killer.</param>
    public void SetupAttackerInfo(SomeoneDiesDetailedStruct death, PlayerProfile? killer)
    {
        (KillerName, KillerId, HasInstinctSlot, Instinct) = (CharacterNames.OfKiller(death), "", false, null);
        var characters = GameCore.Config.Find<CharactersConfigObject>()!;
        var key = death.OtherChar ?? "";
        if (key == CharacterNames.RedZone || key.Contains(CharacterNames.Lava, StringComparison.Ordinal))
        {
            (Killer, IsGuard, Items) = (null, false, default);
            Fire = characters.GetCharIcon(key == CharacterNames.RedZone ? key : CharacterNames.Lava);
            return;
        }

        Fire = null;
        IsGuard = key.Contains("guard", StringComparison.Ordinal);
        Killer = characters.GetCharacterByKey(key, death.OtherSkinId);
        if (IsGuard)
        {
            Items = default;
            return;
        }

        Items = killer == null ? new ItemsData(death.OtherCharLoadoutSize, []) : ItemsData.CreateItemsData(killer.Items.Items, death.OtherCharLoadoutSize);

        // Bots have an id that is made up from their name. Nobody could find a person by such an id.
        KillerId = killer != null || death.OtherIsBot ? Localize("user_id", PlayerIds.Introduce(killer?.PlayerId, death.OtherName)) : "";
        HasInstinctSlot = killer is { CharacterUpgrade.PrimalInstinctUnlocked: true };
        Instinct = killer is { CharacterUpgrade.AchievedPrimalInstincts.Keys.Count: > 0 } && Killer.Exists() ? Killer.CharIcon : null;
    }

    public void Hide()
    {
        HasFallen = false;
        _card.SceneObject.SetActive(false);
    }

    protected override void Awake() => Hide();

    private static string Write(int? amount) => (amount ?? 0).ToString("+0;-0;+0", CultureInfo.InvariantCulture);

    [Handler] public void Continue() => _continue?.Invoke();
}
