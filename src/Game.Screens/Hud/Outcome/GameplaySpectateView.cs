using System.Numerics;
using Engine.Ui;
using Game.Account.Players;
using Game.Match.Animals;
using Game.Match.Inventory;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Platform.Sound;
using Game.Platform.Texts;
using Protos;

namespace Game.Screens.Hud;

/// <summary>The view of a dead player: shows the name and the items of the player who is being watched, and switches between players.</summary>
public sealed partial class GameplaySpectateView : UiBehaviour
{
    [Dependency] private partial MainPlayerHolder? MainPlayer { get; }
    [Dependency] private partial MatchExit? Exit { get; }

    private const float SecondsToCome = 0.5f;
    private const float SecondsToLeave = 0.15f;
    private const float WayOut = 1.2f;

    [Part] private RectTransform _panel = null!;
    [Field] private OwnPlayer _own = null!;

    private PlayerController? _watched;

    private float _restingHeight;
    private bool _enabled;

    [Bind] public partial string PlayerId { get; set; } = "";
    [Bind] public partial bool IsBot { get; set; }

    /// <summary>Whether the watched animal is a guard, who has no level, trophies or clan.</summary>
    [Bind] public partial bool IsGuard { get; set; }

    [Bind] public partial string PlayerName { get; set; } = "";
    [Bind] public partial string ShortId { get; set; } = "";
    [Bind] public partial string CharName { get; set; } = "";

    /// <summary>The trophies of the watched animal.</summary>
    [Bind] public partial int Trophies { get; set; }

    [Bind] public partial string ClanName { get; set; } = "";

    /// <summary>The badge of the watched player's clan; none without a clan.</summary>
    [Bind] public partial ClanBadge? Badge { get; set; }

    [Bind] public partial Sprite? CharImage { get; set; }

    /// <summary>The player's own position.</summary>
    [Bind] public partial int Place { get; set; }

    /// <summary>The position of the player's team, once all its members are dead.</summary>
    [Bind] public partial int TeamPlace { get; set; }

    [Bind] public string Rank => TeamPlace > 0 ? Localize("death_team_place", TeamPlace) : Localize("player_death_message", Place);

    [Bind] public partial ItemsData Items { get; set; }
    [Bind] public partial bool HasFourthWeapon { get; set; }

    [Bind] public bool HasItems => Items.HasAny;

    [Bind] public bool CanLeave => Visible && Exit != null;

    /// <summary>Key of the label on the button that leaves the match. Guests have no results.</summary>
    [Bind, TextKey] public string LeaveKey => Exit?.Result.Value != null ? "match_to_results" : "leave_match_yes";

    [Bind] public partial bool Visible { get; set; }

    /// <summary>Starts to show the data of the watched player.</summary>
    public void Setup(int rank)
    {
        Place = rank;
        _enabled = true;
    }

    public void Hide()
    {
        _enabled = false;
        if (!Visible)
            return;

        Visible = false;
        Tween.Kill(_panel);
        _panel.TweenAnchoredMove(Outside, SecondsToLeave).Ease(Ease.InSine).OnComplete(() => _panel.SceneObject.SetActive(false));
    }

    protected override void Awake()
    {
        _restingHeight = _panel.AnchoredPosition.Y;
        _panel.SceneObject.SetActive(false);
    }

    protected override void Update()
    {
        // The player's own animal is held after its death, too, until the server has chosen somebody to watch.
        var watched = MainPlayer?.Behaviour;
        if (!_enabled || !watched.Exists() || watched.NetId == _own.NetId || watched.Profile is not { } profile)
            return;

        if (!Visible)
            Show();

        if (_watched == watched)
            return;

        // The game first watches the killer. If that is a guard, switch to a player as soon as possible.
        _watched = watched;
        if (watched.IsGuard)
            MainPlayer!.SpectatorHolder.ChangePlayer(isPrevious: false);

        var characters = GameCore.Config.Find<CharactersConfigObject>()!;
        var character = characters.GetCharacterByKey(profile.CharacterKey, profile.SkinId);
        (PlayerId, IsBot, IsGuard) = (watched.IsGuard ? "" : profile.PlayerId, watched.IsBot, watched.IsGuard);
        PlayerName = watched.GetLocalizedName() ?? "";
        ShortId = Localize("user_id", PlayerIds.Introduce(profile.PlayerId, profile.Name));
        Trophies = profile.CharScore;
        var hasClan = !string.IsNullOrEmpty(profile.ClanName);
        (ClanName, Badge) = hasClan ? (profile.ClanName!, profile.ClanBadge) : (Localize("not_in_a_clan"), null);
        CharName = character.Exists() ? Localize("char_level", Localize(character.NameKey), profile.CharacterLevel + 1) : "";
        CharImage = characters.GetCharIcon(profile.CharacterKey, profile.SkinId);
        Items = ItemsData.CreateItemsData(profile.Items.Items, profile.LoadoutSize);
        HasFourthWeapon = watched.GetComponent<GameInventoryController>() is { } inventory && inventory.FourthWeaponBehaviour.Exists();
    }

    private Vector2 Outside => new(_panel.AnchoredPosition.X, -_panel.Size.Y * WayOut);

    private void Show()
    {
        Visible = true;
        Tween.Kill(_panel);
        _panel.SceneObject.SetActive(true);
        _panel.AnchoredPosition = Outside;
        _panel.TweenAnchoredMove(new Vector2(_panel.AnchoredPosition.X, _restingHeight), SecondsToCome).Ease(Ease.OutBack);
    }

    private void Change(bool isPrevious)
    {
        SoundsManager.Play(SoundType.ButtonSpectate, SceneObject);
        MainPlayer?.SpectatorHolder.ChangePlayer(isPrevious);
    }

    [Handler] private void WatchPrevious() => Change(isPrevious: true);
    [Handler] private void WatchNext() => Change(isPrevious: false);
    [Handler] private void Leave() => Exit?.Leave();
}
