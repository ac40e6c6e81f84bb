using System.Globalization;
using Engine.Ui;
using Game.Account.Players;
using Game.Match.Animals;
using Game.Match.Flow;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Screens.Results;

namespace Game.Screens.Hud;

/// <summary>The card of a player's death: his place, who killed him, and what the killer wears.</summary>
public sealed partial class GameplayDeathView : UiBehaviour
{
    [Dependency] private partial MatchExit? Exit { get; }

    private const float SecondsToFall = 0.9f;
    private const float SecondsToShow = 0.3f;

    [Part] private CanvasGroup _card = null!;
    [Part] private RectTransform _sheet = null!;

    private Action? _continue;

    [Bind] public partial string Place { get; set; } = "";

    /// <summary>Mates of the player still fight.</summary>
    [Bind] public partial bool TeamFightsOn { get; set; }

    /// <summary>Mates fall one by one, and each has a place of his own.</summary>
    [Bind] public string PlaceKey => GameCore.Enabled && GameCore.TeamManager is { TeamSize: > 1 } ? "death_own_place" : "death_place";

    /// <summary>That of his team, once nobody of it is left.</summary>
    [Bind] public partial int TeamPlace { get; set; }

    /// <summary>Among whom he has his place: guards and team mates count one by one.</summary>
    [Bind] public partial string Fighters { get; set; } = "";

    /// <summary>What there is to say of his place. That of a team matters more.</summary>
    [Bind] public string PlaceNote => TeamPlace > 0 ? Localize("death_team_place", TeamPlace) : Fighters;

    [Bind] public partial string KillerName { get; set; } = "";

    /// <summary>By which others can find him again; empty for guards and the arena.</summary>
    [Bind] public partial string KillerId { get; set; } = "";

    /// <summary>Who did it; none when it was the arena itself.</summary>
    [Bind] public partial CharacterObject? Killer { get; set; }

    /// <summary>The part of the arena that did it.</summary>
    [Bind] public partial Sprite? Fire { get; set; }

    [Bind] public partial bool IsGuard { get; set; }

    [Bind] public partial ItemsData Items { get; set; }

    /// <summary>The killer's animal has come so far that it can have a primal instinct.</summary>
    [Bind] public partial bool HasInstinctSlot { get; set; }

    [Bind] public partial Sprite? Instinct { get; set; }

    [Bind] public bool HasItems => Items.HasAny;

    /// <summary>There is something to tell of what the player takes home.</summary>
    [Bind] public bool HasResult => Result != null;

    [Bind] public string Trophies => Write(Result?.TrophiesDelta);
    [Bind] public string Gold => Write(Result?.Gold.TotalGoldReceived);

    /// <summary>Why there is so little of it, or none.</summary>
    [Bind] public bool IsGoldOfDayWon => Result is { IsGoldOfDayWon: true };

    /// <summary>Those that the match has counted.</summary>
    [Bind] public string Stars => Result is { HadEmptyChestSlot: true, WonStars: > 0 } ? Write(Result.WonStars) : "";

    /// <summary>Those that newcomers get on top.</summary>
    [Bind] public string PresentStars => Result is { HadEmptyChestSlot: true, BonusStars: > 0 } ? Write(Result.BonusStars) : "";

    private SummaryScreenModel? Result => Exit?.Result.Value;

    public bool IsShown => _card.SceneObject.ActiveSelf;

    /// <summary>Shows the card once the player has seen himself fall.</summary>
    /// <param name="fighters">How many there were to begin with; 0 if nobody knows.</param>
    public void Setup(int currentPlace, int fighters, Action continueCallback)
    {
        Fighters = fighters > 0 ? Localize("death_place_of", fighters) : "";
        Place = currentPlace.ToString(CultureInfo.InvariantCulture);
        _continue = continueCallback;
        if (IsShown)
            return;

        _card.SceneObject.SetActive(true);
        _card.Alpha = 0;
        _card.TweenFade(1, SecondsToShow).Delay(SecondsToFall);
        _sheet.LocalScale = new System.Numerics.Vector3(0.8f);
        _sheet.TweenScale(1, SecondsToShow).Delay(SecondsToFall).Ease(Ease.OutBack);
    }

    /// <param name="death">The news of it.</param>
    /// <param name="killer">What the match knows of him; none when he is out of sight.</param>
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
        KillerId = Localize("user_id", PlayerIds.Introduce(killer?.PlayerId, death.OtherName));
        HasInstinctSlot = killer is { CharacterUpgrade.PrimalInstinctUnlocked: true };
        Instinct = killer is { CharacterUpgrade.AchievedPrimalInstincts.Keys.Count: > 0 } && Killer.Exists() ? Killer.CharIcon : null;
    }

    public void Hide() => _card.SceneObject.SetActive(false);

    protected override void Awake() => Hide();

    private static string Write(int? amount) => (amount ?? 0).ToString("+0;-0;+0", CultureInfo.InvariantCulture);

    [Handler] public void Continue() => _continue?.Invoke();
}
