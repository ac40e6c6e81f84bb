using System.Numerics;
using Engine.Network;
using Game.Match.Abilities;
using Game.Match.Animals;
using Game.Match.Cameras;
using Game.Match.Drops;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Players;
using Game.Match.Rulesets;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Visibility;
using Game.Platform.Objects;
using Game.Platform.Preferences;
using Game.Platform.Sound;
using Game.Platform.Texts;
using MatchType = Game.Match.Flow.MatchType;

namespace Game.Screens.Hud;

/// <summary>Turns what the referee tells into counters, news, the kill feed and the mood of the music.</summary>
public sealed partial class GameplayNews : Behaviour, IMatchRefereeObserver
{
    [Dependency] private partial GameCore? Core { get; }
    [Dependency] private partial MainPlayerHolder? MainPlayer { get; }
    [Dependency] private static partial AssetDatabase Assets { get; }

    private const int KillsOfLeader = 3;
    private const float NewsDuration = 2;
    private const float SecondsToLearn = 4;
    private const string LegendaryGuard = "guard_unique";
    private const float SecondsBetweenLooks = 2;
    private const int LastFighters = 10;
    private const string StarTag = " [star]";
    private const string Stars = "Stars";
    private const int MatchesToLearn = 2;

    [Field] private TopBarGameInfo _topBar = null!;
    [Field] private AnnouncementsView _announcements = null!;
    [Field] private AwayTeamPlayersViewController _arrows = null!;
    [Field] private ItemScrollerView _scroller = null!;
    [Field] private StarAnimator _starAnimator = null!;
    [Field] private DeathmatchGameplayInfo _deathmatchInfo = null!;
    [Field] private GameplayTimerView _timer = null!;

    // Who the player was remains known when he is out.
    private uint _mainPlayerId;
    private string _mainPlayerName = "";
    private string _mainPlayerChar = "";

    private readonly Dictionary<uint, int> _killsDictionary = [];
    private readonly HashSet<SceneObject> _guardsOnSight = [];
    private FeedItemFactory? _feedItemFactory;
    private AnnouncementItem _playersLeft;
    private uint _apexPredator;
    private uint _lastDead;
    private int _playersAlive;
    private int _starUnits;
    private float _nextLook;
    private bool _reachedFinalStage;
    private bool _hasBegun;
    private bool _isDeathmatch;

    private bool _hasExplainedStars;

    /// <summary>The present news say what stars are for.</summary>
    private bool _explainsStars;

    /// <summary>Deaths add no line to the kill feed.</summary>
    public bool DisableTextScroller { get; set; }

    private MatchType MatchType => Core.Exists() && GameCore.Enabled ? Core.RefereeHolder.MatchType : MatchType.None;

    private bool IsPlaying => MainPlayer is { IsLocal: true };

    /// <summary>There is a place at the top that his stars fly to.</summary>
    private bool EarnsStars => IsPlaying && _topBar.ShowsStars;

    private FeedItemFactory FeedItems =>
        _feedItemFactory ??= new FeedItemFactory(GameCore.Config.Find<CharactersConfigObject>()!, GameCore.Config.SkillsConfig, Assets.Load<AbilitySystemConfig>());

    public void OnReceiveInitialData(MatchInitialStruct data)
    {
        CountFighters(data.PlayersCount, data.GuardsCount);
        _starUnits = data.StarUnits;
        _topBar.Kills = data.Kills;
        _topBar.SetPlayerTrophies(data.TrophiesDelta);
        _topBar.SetPlayerStars(_starUnits);
    }

    public void OnSomeoneDiesDetailed(SomeoneDiesDetailedStruct data)
    {
        if (data.PlayerDied)
        {
            // Whoever dies hears of it like all others, and then again who it was.
            if (_lastDead != data.MyId)
                OnSomeoneDies(Describe(data, data.OtherId, data.OtherName, data.OtherChar, data.MyId, _mainPlayerName, _mainPlayerChar));

            SetMusicStage("Lose");
            return;
        }

        if (MainPlayer?.Behaviour is var player && player.Exists() && player.GetComponent<CharacterSoundController>() is var voice && voice.Exists())
            voice.KillOpponent();

        _topBar.Kills = data.Kills;
        OnSomeoneDies(Describe(data, data.MyId, _mainPlayerName, _mainPlayerChar, data.OtherId, data.OtherName, data.OtherChar));
    }

    public void OnSomeoneDies(SomeoneDiesStruct data)
    {
        _lastDead = data.DeadId;
        if (!DisableTextScroller)
        {
            _scroller.AddItemToScroll(FeedItems.CreateFeedItem(
                CharacterNames.Shown(data.AttackerName, data.AttackerChar), data.AttackerChar ?? "", data.AttackerWeapon.ToDeadlySkill(), data.RarityWeapon,
                CharacterNames.Shown(data.DeadName, data.DeadChar), data.DeadChar ?? "", data.AbilitySystemId));
        }

        CountKill(data);
        if (IsTeammate(data.DeadId))
            UpdateTeammateStatus(isDead: true, data);

        _topBar.SetPlayerTrophies(data.TrophiesDelta);
        CountFighters(data.PlayersCount, data.GuardsCount);
        if (_starUnits < data.StarsUnits || _playersAlive < 3)
            AnnouncePlayersAlive(data.StarsUnits);

        _starUnits = data.StarsUnits;
        if (_playersAlive * (GameCore.TeamManager?.TeamSize ?? 1) <= LastFighters)
            SetMusicStage("Combat_Final");
    }

    /// <summary>What falls to the ground with the last opponent concerns nobody any more.</summary>
    public void OnMatchFinished(MatchFinishedStruct data) => _announcements.Disable();

    public void OnTeammateGround(SomeoneDiesStruct data) => UpdateTeammateStatus(isDead: false, data);

    public void OnUniqueInteractions(UniqueInteractionsStruct data)
    {
        if (MatchType.IsTutorialMatch())
            return;

        var weapon = $"[weapon={data.UniqueType}={SkillRarity.Unique}] {GameCore.Config.SkillsConfig.GetLocalizedSkillName(data.UniqueType.ToString(), TextProcessingMode.AllLowerCase)}";
        if (data.IsGetting)
            _announcements.ShowLocalizedMessage(7, "gameplay_message_got_unique", NewsDuration, isToast: false, Stylize(data.PlayerName, data.PlayerChar, data.PlayerId), weapon);
        else if (_announcements.ShowLocalizedMessage(8, "gameplay_message_drop_unique", NewsDuration, isToast: false, weapon))
            _arrows.PointAt(() => FindUnique(data.UniqueType), GameCore.Config.SkillsConfig.GetFirstSubCategorySkillObject(data.UniqueType).GetInfraredIcon(SkillRarity.Unique));
    }

    public void OnUniqueSpawned()
    {
        if (!MatchType.IsTutorialMatch() && _announcements.ShowLocalizedMessage(8, "legendary_guard_spawned", NewsDuration, isToast: true) && GameCore.MatchReferee is { LegendaryGuardPlace: var place and not null })
            _arrows.PointAt(() => place = FollowLegendaryGuard(place), GameCore.Config.Find<CharactersConfigObject>()!.GetCharIcon(LegendaryGuard));
    }

    protected override void Start()
    {
        if (Core.Exists() && GameCore.Enabled)
            Core.RefereeHolder.AddObserver(this);

        MainPlayer?.AddStartHandler(SetupMainPlayer);
        SetMusicStage("Tension");
    }

    protected override void OnDestroy()
    {
        MainPlayer?.RemoveStartHandler(SetupMainPlayer);
        if (Core.Exists() && GameCore.Enabled)
            Core.RefereeHolder.RemoveObserver(this);
    }

    protected override void Update()
    {
        if (!Core.Exists() || !GameCore.Enabled || GameCore.MatchReferee is not { State: MatchState.Running } referee)
            return;

        if (!_hasBegun)
            Begin();

        if (_isDeathmatch)
            _timer.UpdateCurrentTime(DeathMatchBehaviour.MatchRemainingTicks);
        else
            _topBar.SetTime(referee.SecondsSinceMatchStarted);

        if (Runtime.Current.Time.Now < _nextLook)
            return;

        _nextLook = (float)Runtime.Current.Time.Now + SecondsBetweenLooks;
        LookAround();
    }

    /// <summary>Where it lies; that of the one that fell last, if there are several.</summary>
    private static Vector3? FindUnique(SkillCategory category) => SceneObjectContainer.GetSceneObjectsWithTag("Droppable")
        .SelectMany(static thing => thing.GetComponents<DroppableController>())
        .Where(drop => !drop.IsGone && drop.SkillProfile is { Rarity: SkillRarity.Unique } skill && skill.Category == category)
        .OrderByDescending(static drop => drop.NetId).Select(static drop => (Vector3?)drop.Transform.Position).FirstOrDefault();

    /// <summary>Where the player has seen him last, at first where he came; nowhere once he has fallen.</summary>
    private Vector3? FollowLegendaryGuard(Vector3? last)
    {
        var guard = MainPlayer?.SpawnedPlayers.Find(static player => player.Exists() && player.GetComponent<PlayerController>() is { IsGuardUnique: true });
        if (!guard.Exists())
            return last;

        if (guard.GetComponent<HealthController>()!.IsDead())
            return null;

        var isHidden = MainPlayer!.VisibilityHolder.Behaviour is var eyes && eyes.Exists() && guard.GetComponent<VisibilityController>()!.IsVisibleBy(eyes) == VisibilityStatus.Invisible;
        return isHidden ? last : guard.Transform.Position;
    }

    private static SomeoneDiesStruct Describe(SomeoneDiesDetailedStruct data, uint attacker, string? attackerName, string? attackerChar, uint dead, string? deadName, string? deadChar) =>
        new(attacker, attackerName, attackerChar, data.OtherWeapon, data.OtherWeaponRarity, dead, deadName, deadChar, data.TrophiesDelta, data.PlayersCount, data.GuardsCount, data.StarsUnits, data.AbilitySystemId);

    /// <summary>Also for a player who comes back to a match that runs already.</summary>
    private void Begin()
    {
        _hasBegun = true;
        _isDeathmatch = Core is { CurrentRuleset: RulesetDataTDM };
        (_topBar.ShowsKills, _topBar.ShowsStars, _topBar.ShowsTrophies) = (!_isDeathmatch, !_isDeathmatch && !MatchType.IsLocalMatch(), !_isDeathmatch && !MatchType.IsLocalMatch());
        _topBar.ShowsTime = _topBar.ShowsPlayersAlive = !_isDeathmatch;
        if (!_isDeathmatch)
            return;

        SoundsManager.SetSwitch("tdm_music", "match_start");
        SoundsManager.PlayMusic(SoundType.MusicTdmStart, SoundType.MusicTdmStop);
        StartDeathmatch();
    }

    private void SetupMainPlayer()
    {
        if (!IsPlaying || MainPlayer!.Behaviour is not { Profile: { } profile } player)
            return;

        (_mainPlayerId, _mainPlayerName, _mainPlayerChar) = (player.NetId, profile.Name ?? "", profile.CharacterKey);
        StartDeathmatch();
    }

    /// <summary>Needs the player and the start of the match, of which either may come first.</summary>
    private void StartDeathmatch()
    {
        if (!_isDeathmatch || !IsPlaying || _timer.SceneObject.ActiveSelf)
            return;

        _deathmatchInfo.Initialize(MainPlayer!.Behaviour!);
        _deathmatchInfo.SetActive(true);
        _timer.SceneObject.SetActive(true);
        _timer.ResetTimer((int)DeathMatchBehaviour.RulesetDataTdm!.MatchDuration);
    }

    private void CountFighters(int players, int guards)
    {
        _playersAlive = players + guards;
        (_topBar.PlayersAlive, _topBar.CountsGuards) = (_playersAlive, guards > 0);

        // More may fall while one reads how many are left.
        if (_playersAlive > 2)
            _announcements.Correct(_playersLeft, DescribePlayersLeft(_explainsStars));
    }

    /// <summary>Announces whoever has killed more than all others.</summary>
    private void CountKill(SomeoneDiesStruct data)
    {
        var kills = _killsDictionary[data.AttackerId] = _killsDictionary.GetValueOrDefault(data.AttackerId) + 1;
        if (MatchType.IsTutorialMatch() || string.IsNullOrEmpty(data.AttackerChar) || data.AttackerChar == "redzone" || data.AttackerChar.Contains("lava", StringComparison.Ordinal)
            || CharacterNames.IsGuard(data.AttackerChar) || kills < KillsOfLeader || data.AttackerId == _apexPredator || HasRival(data.AttackerId, kills))
            return;

        _apexPredator = data.AttackerId;
        _announcements.ShowMessage(6, Localize("gameplay_message_kill_leader", Stylize(data.AttackerName, data.AttackerChar, data.AttackerId)), NewsDuration);
    }

    private bool HasRival(uint attacker, int kills)
    {
        foreach (var (player, others) in _killsDictionary)
        {
            if (player != attacker && others >= kills)
                return true;
        }

        return false;
    }

    private string DescribePlayersLeft(bool explainsStars) => explainsStars
        ? Localize("gameplay_message_first_star", _playersAlive)
        : Localize("gameplay_message_only_x_left", _playersAlive) + (EarnsStars ? StarTag : "");

    /// <param name="stars">How many the player has now.</param>
    private void AnnouncePlayersAlive(int stars)
    {
        // Nobody shall read a number that is no longer true.
        if (_playersAlive == 2)
            _announcements.ShowMessage(0, Localize("gameplay_message_showdown"), NewsDuration);

        var explains = !_hasExplainedStars && EarnsStars && PlayerPreferences.GetTimesToldOf(Stars) < MatchesToLearn;
        var isShown = _playersAlive > 2 && _announcements.ShowMessage(1, DescribePlayersLeft(explains), explains ? SecondsToLearn : NewsDuration);
        if (isShown)
            (_playersLeft, _explainsStars) = (_announcements.CurrentAnnouncement!.Item, explains);
        if (isShown && explains)
        {
            _hasExplainedStars = true;
            PlayerPreferences.CountTellingOf(Stars);
        }

        if (isShown && EarnsStars && stars <= _topBar.MostStars)
            _starAnimator.AnimateStar(stars - 1);
        else
            _topBar.SetPlayerStars(stars);
    }

    private void UpdateTeammateStatus(bool isDead, SomeoneDiesStruct data)
    {
        if (!MatchType.IsTutorialMatch())
        {
            _announcements.ShowMessage(
                isDead ? 11 : 10,
                Localize(isDead ? "gameplay_message_teammate_died" : "gameplay_message_teammate_down", Stylize(data.DeadName, data.DeadChar, data.DeadId)),
                NewsDuration);
        }
    }

    private string Stylize(string? name, string? character, uint netId) =>
        _announcements.GetStylizedName(CharacterNames.Shown(name, character), character ?? "", netId == _apexPredator, StatusOf(netId, character));

    private PlayerMatchStatus StatusOf(uint netId, string? character) =>
        netId == _mainPlayerId ? PlayerMatchStatus.Yourself
        : IsTeammate(netId) ? PlayerMatchStatus.Teammate
        : CharacterNames.IsGuard(character) ? PlayerMatchStatus.Generic
        : PlayerMatchStatus.Enemy;

    private bool IsTeammate(uint netId) =>
        _mainPlayerId != 0 && _mainPlayerId != netId && GameCore.TeamManager is { TeamSize: > 1 } teams && teams.IsSameTeam(_mainPlayerId, netId, strongOnly: false);

    private bool IsEnemy(SceneObject player) =>
        player.GetComponent<NetworkIdentity>() is { } other && other.NetId != _mainPlayerId && !IsTeammate(other.NetId);

    /// <summary>The music follows how many enemies are near, and a guard whistles when he comes in sight.</summary>
    private void LookAround()
    {
        var camera = GameplayCameraController.Main;
        if (!camera.Exists())
            return;

        SetMusicStage(camera.CountVisiblePlayers(IsEnemy) switch
        {
            < 1 => "Tension",
            < 3 => "Combat_Low",
            _ => "Combat_High",
        });
        foreach (var player in MainPlayer?.SpawnedPlayers ?? [])
        {
            if (!player.Exists() || player.GetComponent<PlayerController>() is not { IsGuard: true })
                continue;

            if (!camera.IsInView(player.Transform.Position))
                _guardsOnSight.Remove(player);
            else if (_guardsOnSight.Add(player))
                SoundsManager.Play(SoundType.GameplayGuardWhistle, player);
        }
    }

    /// <summary>The last fight keeps its music.</summary>
    private void SetMusicStage(string stage)
    {
        if (_reachedFinalStage)
            return;

        _reachedFinalStage = stage == "Combat_Final";
        SoundsManager.SetState("Combat", stage);
    }
}
