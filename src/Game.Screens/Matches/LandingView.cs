using System.Numerics;
using Engine.Ui;
using Game.Account.Modes;
using Game.Match.Animals;
using Game.Match.Arena;
using Game.Match.Flow;
using Game.Match.Players;
using Game.Match.Simulation;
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

/// <summary>Somebody who is in the lobby; the first of a team leads it.</summary>
public sealed record LobbyFace([property: Bind] Sprite? Face, [property: Bind] bool IsOwn = false, [property: Bind] bool IsLeader = false);

/// <summary>Covers the arena while the lobby lasts: the player chooses where to land, and sees the room fill.</summary>
public sealed partial class LandingView : UiBehaviour, IArrives
{
    [Dependency] private partial MainPlayerHolder? MainPlayer { get; }
    [Dependency] private partial LandingPositionHolder Landing { get; }
    [Dependency] private partial MatchExit? Exit { get; }
    [Dependency] private partial MetagameCacheCollection? Caches { get; }
    [Dependency] private partial PlayerPreferencesVolatile Session { get; }

    private const float SecondsToLeave = 0.5f;
    private const float SecondsToSwell = 0.45f;
    private const float LargestNumber = 1.4f;

    /// <summary>Seconds in which the count of players catches up, a little less than the room takes to tell the next one.</summary>
    private const float SecondsToCount = 0.95f;

    /// <summary>Whoever lands beyond the circle of that time burns before he has found a weapon.</summary>
    private const float SecondsToForesee = 10;

    /// <summary>How large the map gets as the player falls towards it.</summary>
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

    /// <summary>Everybody in the room so far, guards included; counted up one by one.</summary>
    [Bind] public partial int Players { get; set; }

    /// <summary>Something to read meanwhile.</summary>
    [Bind] public partial string Tip { get; set; } = "";

    /// <summary>Players may choose where they land.</summary>
    [Bind] public partial bool CanChoose { get; set; } = true;

    [Bind] public partial GameModeType ModeType { get; set; } = GameModeType.Solo;

    /// <summary>The player's animal runs to where he wants to land.</summary>
    [Bind] public partial bool IsRunning { get; set; }

    /// <summary>The map shows where the fire begins.</summary>
    [Bind] public partial bool BurnsSoon { get; set; }

    /// <summary>It will not get there in time.</summary>
    [Bind] public partial bool IsTooFar { get; set; }

    /// <summary>What there is to do, or else what is about to begin.</summary>
    [Bind, TextKey] public string HintKey => !CanChoose ? ModeType.GetNameKey() : !IsRunning ? "landing_hint" : IsTooFar ? "landing_far" : "landing_running";

    /// <summary>What is played for trophies; none for guests, who have no account.</summary>
    [Bind] public partial DataGameMode? Mode { get; set; }

    /// <summary>Those of the player's animal.</summary>
    [Bind] public partial int Trophies { get; set; }

    [Bind] public partial int Multiplier { get; set; } = 1;

    /// <summary>The player's team; nobody where everybody is for himself.</summary>
    [Bind] public partial IReadOnlyList<LobbyFace> Mates { get; set; } = [];

    /// <summary>The other team, where there is only one.</summary>
    [Bind] public partial IReadOnlyList<LobbyFace> Rivals { get; set; } = [];

    [Bind] public TrophiesStyle Places => ModeType.IsDeathmatch() ? TrophiesStyle.Deathmatch : TrophiesStyle.Simple;

    /// <summary>Nothing is lost yet for whoever goes home now.</summary>
    [Bind] public bool CanLeave => Exit != null;

    public bool IsOpen { get; private set; }

    /// <summary>The map shows what is to burn only once the match has told.</summary>
    public bool HasArrived => !IsOpen || Seconds > 0;

    /// <summary>Until the match is heard of, nobody shall see it empty. One without a lobby starts at once, and whoever comes back has most likely landed before.</summary>
    private bool IsLobby => GameCore.Enabled && !GameCore.Instance!.RefereeHolder.MatchType.IsLocalMatch() && (GameCore.MatchReferee is var referee && referee.Exists() ? referee.State : MatchState.PreLobby) switch
    {
        MatchState.PreLobby => Exit is not { IsReturn: true },
        var state => state == MatchState.Lobby,
    };

    [Handler] public void Leave() => Exit?.Leave();

    protected override void Awake()
    {
        _map.OnSetPlayerPosition += Choose;

        // The first picture of the arena is already hidden.
        if (IsLobby)
            Open(true);
    }

    protected override void Update()
    {
        // A match has one lobby.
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

        _tips ??= new TipsController("tip_matchmaking_", profile.CharacterKey);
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

    /// <summary>The map comes nearer and fades when the animals fall out of the sky.</summary>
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
        var foreseen = CanChoose && data.Exists() ? RedZoneCourse.Foresee(data, SecondsToForesee) : null;
        BurnsSoon = foreseen != null;
        _map.ShowFire(foreseen);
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

    /// <summary>Those who are still to come leave their places empty in a fight of two teams.</summary>
    private void ShowTeams(IReadOnlyList<LandingPositionData> players, int ownIndex, long team)
    {
        var (mates, rivals) = (new List<LobbyFace>(), new List<LobbyFace>());
        var isDuel = ModeType.IsDeathmatch();
        for (var i = 0; i < players.Count; i++)
        {
            var face = GameCore.Config.Find<CharactersConfigObject>()!.GetCharIcon(players[i].CharId ?? "");
            if ((team >> i & 1) != 0)
                mates.Add(new LobbyFace(face, i == ownIndex, mates.Count == 0));
            else if (isDuel)
                rivals.Add(new LobbyFace(face));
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
