using System.Numerics;
using Engine.Ui;
using Game.Account.Modes;
using Game.Match.Animals;
using Game.Match.Arena;
using Game.Match.Flow;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.WorldHud;
using Game.Metagame;
using Game.Platform.Geometry;
using Game.Platform.Preferences;
using Game.Platform.Texts;
using Game.Screens.Characters;
using Game.Screens.Hud;
using Game.Screens.Navigation;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Matches;

/// <summary>A player in the lobby. The first one of a team is its leader.</summary>
/// <param name="Title">The frame for the animal's prestige title; none without a title.</param>
public sealed record LobbyFace([property: Bind] Sprite? Face, [property: Bind] Sprite? Title = null, [property: Bind] bool IsOwn = false, [property: Bind] bool IsLeader = false)
{
    /// <summary>Scale of the face, which makes room for the frame.</summary>
    [Bind] public Vector3 Scale => new(Title.Exists() ? 0.78f : 1);
}

/// <summary>The screen of the lobby, which covers the arena: the player chooses where to land, and sees others join.</summary>
public sealed partial class LandingView : UiBehaviour, IArrives
{
    [Dependency] private partial MainPlayerHolder? MainPlayer { get; }
    [Dependency] private partial LandingPositionHolder Landing { get; }
    [Dependency] private partial MatchExit? Exit { get; }
    [Dependency] private partial MetagameCacheCollection? Caches { get; }
    [Dependency] private partial PlayerPreferencesVolatile Session { get; }
    [Dependency] private partial PrestigeConfigObject Prestige { get; }

    private const float SecondsToLeave = 0.5f;
    private const float SecondsToSwell = 0.45f;
    private const float LargestNumber = 1.4f;

    /// <summary>Time in which the shown number of players catches up. Slightly less than the interval of the server's updates.</summary>
    private const float SecondsToCount = 0.95f;

    /// <summary>Time for which the fire is forecast: a player who lands outside of that circle would burn before finding a weapon.</summary>
    private const float SecondsToForesee = 10;

    /// <summary>Final scale of the map, as the player falls towards it.</summary>
    private const float ClosestLook = 2.5f;

    private float _waited;
    private float _counted;
    private int _present;
    private LandingController? _landing;
    private LandingPositionPlayerController? _marker;
    private TipsController? _tips;
    private double _nextTip;

    [Part] private SceneObject _screen = null!;
    [Part] private MatchmakingMapView _map = null!;
    [Part] private RectTransform _counter = null!;

    /// <summary>Seconds until the match begins.</summary>
    [Bind] public partial int Seconds { get; set; }

    /// <summary>Seconds since the lobby opened.</summary>
    [Bind] public partial int Waited { get; set; }

    [Bind] public string WaitedText => TimeTexts.PrettyStringFromSeconds(Waited);

    /// <summary>The number of players in the room so far, including guards. It is counted up one by one.</summary>
    [Bind] public partial int Players { get; set; }

    /// <summary>A tip to read while waiting.</summary>
    [Bind] public partial string Tip { get; set; } = "";

    /// <summary>Whether players can choose where they land.</summary>
    [Bind] public partial bool CanChoose { get; set; } = true;

    [Bind] public partial GameModeType ModeType { get; set; } = GameModeType.Solo;

    [Bind, TextKey] public string ModeKey => ModeType.GetNameKey();

    /// <summary>Whether the player has chosen a target, to which the animal runs.</summary>
    [Bind] public partial bool IsRunning { get; set; }

    /// <summary>Whether the map shows the first areas that burn.</summary>
    [Bind] public partial bool HasFire { get; set; }

    /// <summary>Size of the legend, which explains the colours of fire only if there is fire.</summary>
    [Bind] public Vector2 LegendSize => new(500, HasFire ? 288 : 168);

    /// <summary>Whether the animal cannot reach the target before the match begins.</summary>
    [Bind] public partial bool IsTooFar { get; set; }

    /// <summary>Key of the text that says how to choose a place. If there is nothing to choose, it is the aim of a deathmatch, or else the mode's name.</summary>
    [Bind, TextKey] public string HintKey => ModeType.IsDeathmatch() ? "landing_deathmatch" : !CanChoose ? ModeType.GetNameKey() : !IsRunning ? "landing_hint" : IsTooFar ? "landing_far" : "landing_running";

    /// <summary>The mode whose trophies are shown; none for guests, who have no account.</summary>
    [Bind] public partial DataGameMode? Mode { get; set; }

    /// <summary>The trophies of the player's animal.</summary>
    [Bind] public partial int Trophies { get; set; }

    [Bind] public partial int Multiplier { get; set; } = 1;

    /// <summary>The player's team; empty in modes without teams.</summary>
    [Bind] public partial IReadOnlyList<LobbyFace> Mates { get; set; } = [];

    /// <summary>The opposing team, in modes with two teams.</summary>
    [Bind] public partial IReadOnlyList<LobbyFace> Rivals { get; set; } = [];

    /// <summary>Key of the label above the trophies. In a deathmatch, players have no place.</summary>
    [Bind, TextKey] public string PrizesKey => Multiplier > 1 ? "trophies_more_today" : ModeType.IsDeathmatch() ? "trophies" : "landing_trophies";

    [Bind] public TrophiesStyle Places => ModeType.IsDeathmatch() ? TrophiesStyle.Deathmatch : TrophiesStyle.Simple;

    /// <summary>Whether the player can go home. Leaving before the match begins costs nothing.</summary>
    [Bind] public bool CanLeave => Exit != null;

    public bool IsOpen { get; private set; }

    /// <summary>True once the match has sent its countdown. Only then the map can show the fire.</summary>
    public bool HasArrived => !IsOpen || Seconds > 0;

    /// <summary>
    /// Whether to cover the arena. Before the first message of the match it is covered, so that it is not seen empty. Matches without a
    /// lobby start at once, and a player who reconnects has most likely landed already.
    /// </summary>
    private bool IsLobby => GameCore.Enabled && !GameCore.Instance!.RefereeHolder.MatchType.IsLocalMatch() && (GameCore.MatchReferee is var referee && referee.Exists() ? referee.State : MatchState.PreLobby) switch
    {
        MatchState.PreLobby => Exit is not { IsReturn: true },
        var state => state == MatchState.Lobby,
    };

    [Handler] public void Leave() => Exit?.Leave();

    protected override void Awake()
    {
        _map.OnSetPlayerPosition += Choose;

        // Opens before the first frame of the arena is drawn.
        if (IsLobby)
            Open(true);
    }

    protected override void Update()
    {
        // The screen is destroyed after the lobby, of which a match has only one.
        if (!_screen.Exists())
            return;

        if (IsLobby != IsOpen)
            Open(!IsOpen);

        var referee = GameCore.Enabled ? GameCore.MatchReferee : null;
        if (!IsOpen || !referee.Exists())
            return;

        Seconds = Math.Max(0, (referee.TicksToStartMatch + GameConstants.TicksPerSecond - 1) / GameConstants.TicksPerSecond);
        Count(referee.State);
        Follow(Landing.Behaviour);
        FollowMarker(MainPlayer?.Behaviour);
        IsTooFar = IsRunning && MainPlayer?.Behaviour is var player && player.Exists() && _map.ShowReach(player.Transform.Position.ToVector2(), LandingPositionPlayerController.GetReach(referee.TicksToStartMatch));
        ShowNextTip(MainPlayer?.Behaviour);
    }

    protected override void OnDestroy()
    {
        Follow(null);
        FollowMarker(null);
    }

    private void ShowNextTip(PlayerController? player)
    {
        if (Runtime.Current.Time.Now < _nextTip || !player.Exists() || player.Profile is not { } profile)
            return;

        _tips ??= new TipsController("tip_matchmaking_", profile.CharacterKey, ModeType);
        _nextTip = Runtime.Current.Time.Now + TipsController.DurationToShowTipInSeconds;
        Tip = _tips.FetchTip().Message;
    }

    private void Count(MatchState state)
    {
        var delta = Runtime.Current.Time.Delta;
        _counted = MathF.Min(_present, _counted + _present * delta / SecondsToCount);
        Players = Math.Max(Players, (int)_counted);
        if (state != MatchState.Lobby)
            return;

        _waited += delta;
        if ((int)_waited == Waited)
            return;

        Waited = (int)_waited;
        _counter.TweenScale(LargestNumber, SecondsToSwell).Loops(2, LoopMode.Yoyo).For(this);
    }

    /// <summary>Opens or closes the screen. On closing, the map grows and fades while the animals fall out of the sky.</summary>
    private void Open(bool isOpen)
    {
        IsOpen = isOpen;
        if (isOpen)
        {
            _screen.SetActive(true);
            var rules = GameCore.Instance!.CurrentRuleset;
            (CanChoose, ModeType) = (!rules.BlockMinigameMovement, rules.GameModeType);
            ShowPrizes();
            ShowFire(rules.RedZoneData);
            return;
        }

        Follow(null);
        FollowMarker(null);
        _map.Transform.TweenScale(ClosestLook, SecondsToLeave).Ease(Ease.InCubic).For(this);
        _screen.GetComponent<CanvasGroup>()!.TweenFade(0, SecondsToLeave).Ease(Ease.InQuad).OnComplete(_screen.Destroy).For(this);
    }

    private void ShowFire(RedZoneData? data)
    {
        var start = CanChoose && data.Exists() ? RedZoneCourse.Foresee(data, 1f / GameConstants.TicksPerSecond) : null;
        HasFire = start != null;
        _map.ShowFire(start, start == null ? null : RedZoneCourse.Foresee(data!, SecondsToForesee));
    }

    private void ShowPrizes()
    {
        if (Caches is not { InventoryCache: var inventory } caches)
            return;

        Mode = caches.Account.Config.GameModeConfig.GetGameMode(ModeType, Session.GameModeSlotsGroup ?? caches.TeamCache.ActualTeamTeamGameModeSlotsGroup());
        (Trophies, Multiplier) = (inventory.GetSelectedCharacter()?.Trophies ?? 0, caches.ScheduledDiscountCache.TrophyMultiplier);
    }

    private void Follow(LandingController? landing)
    {
        if (ReferenceEquals(_landing, landing))
            return;

        if (_landing.Exists())
        {
            _landing.OnUpdatePlayerPosition -= Show;
            _landing.OnUpdatePlayerStickers -= _map.ShowStickers;
        }

        _landing = landing;
        if (!landing.Exists())
            return;

        landing.OnUpdatePlayerPosition += Show;
        landing.OnUpdatePlayerStickers += _map.ShowStickers;
    }

    private void FollowMarker(PlayerController? player)
    {
        var marker = player.Exists() ? player.GetComponent<LandingPositionPlayerController>() : null;
        if (ReferenceEquals(_marker, marker))
            return;

        if (_marker.Exists())
            _marker.OnUpdatePath -= DrawPath;

        _marker = marker;
        if (marker.Exists())
            marker.OnUpdatePath += DrawPath;
    }

    private void Show(IReadOnlyList<LandingPositionData> players, IReadOnlyList<LandingPositionData> guards, byte index, long team)
    {
        _present = players.Count + guards.Count;
        _map.UpdatePositions(players, guards, index, team);
        if (GameCore.TeamManager is { TeamSize: > 1 })
            ShowTeams(players, index, team);
    }

    /// <summary>Lists both teams. With two teams, players who are still missing have empty places.</summary>
    private void ShowTeams(IReadOnlyList<LandingPositionData> players, int ownIndex, long team)
    {
        var (mates, rivals) = (new List<LobbyFace>(), new List<LobbyFace>());
        var isDuel = ModeType.IsDeathmatch();
        for (var i = 0; i < players.Count; i++)
        {
            var (face, title) = (GameCore.Config.Find<CharactersConfigObject>()!.GetCharIcon(players[i].CharId ?? ""), Prestige[players[i].PrestigeTitle].PreMatchFrame);
            if ((team >> i & 1) != 0)
                mates.Add(new LobbyFace(face, title, i == ownIndex, mates.Count == 0));
            else if (isDuel)
                rivals.Add(new LobbyFace(face, title));
        }

        while (isDuel && Math.Min(mates.Count, rivals.Count) < GameCore.TeamManager!.TeamSize)
            (mates.Count < rivals.Count ? mates : rivals).Add(new LobbyFace(null));

        if (!mates.SequenceEqual(Mates))
            Mates = mates;
        if (!rivals.SequenceEqual(Rivals))
            Rivals = rivals;
    }

    private void DrawPath(Vector2[] corners)
    {
        IsRunning = true;
        _map.DrawPath(GeometryUtils.CreatePathWithCorners(corners));
    }

    private void Choose(Vector3 place)
    {
        if (CanChoose && MainPlayer != null)
            MainPlayer.InputHolder.LandingPositionInput(place);
    }
}
