using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using Game.Match.Animals;
using Game.Match.Drops;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Visibility;
using Game.Platform.Objects;
using Game.Platform.Texts;
using Game.Screens.Tutorials;
using MatchType = Game.Match.Flow.MatchType;

namespace Game.Screens.Hud;

/// <summary>Turns the referee's events into announcements, lines of the kill feed, and the numbers of the top bar.</summary>
public sealed partial class GameplayNews : Behaviour, IMatchRefereeObserver
{
    [Dependency] private partial GameCore? Core { get; }
    [Dependency] private partial MainPlayerHolder? MainPlayer { get; }

    internal const int PriorityOfPlayersLeft = 1;

    private const int KillsOfLeader = 3;
    private const float NewsDuration = 2;

    /// <summary>Duration of an announcement that explains the stars. It has faded out before the lesson ends, which would change its text.</summary>
    private const float SecondsToLearn = 4;

    /// <summary>Seconds for which news that players act on can wait for its place.</summary>
    private const float SecondsToDelay = 5;

    /// <summary>Seconds after which news that players act on counts as read.</summary>
    private const float SecondsToRead = 1.2f;

    private const string LegendaryGuard = "guard_unique";
    private const string StarTag = " [star]";

    [Field] private OwnPlayer _own = null!;
    [Field] private KillFeed _feed = null!;
    [Field] private MatchLessons _lessons = null!;
    [Field] private TopBarGameInfo _topBar = null!;
    [Field] private AnnouncementsView _announcements = null!;
    [Field] private AwayTeamPlayersViewController _arrows = null!;
    [Field] private StarAnimator _starAnimator = null!;

    private readonly Dictionary<uint, int> _killsDictionary = [];
    private AnnouncementItem _playersLeft;

    /// <summary>The latest announcement that a mate is down, and who it is.</summary>
    private (uint Mate, AnnouncementItem Item) _fall;

    private uint _apexPredator;
    private uint _lastDead;
    private int _playersAlive;

    /// <summary>The most stars that the player has had in this match. A guard who joins can take the last one away until the next fighter falls.</summary>
    private int _mostStars;

    private bool _lacksStar;
    private bool _isBeaten;

    /// <summary>Shows news that players act on; null if all of it has been read.</summary>
    private Func<bool>? _unread;
    private double _delayedUntil;

    /// <summary>The weapon on the ground that the unread news is about; null if it is about something else.</summary>
    private SkillCategory? _unreadWeapon;

    /// <summary>The unread news that is shown now, and since when; null while it waits for its place.</summary>
    private (AnnouncementItem Item, double Since)? _shownUnread;

    /// <summary>Whether the shown announcement explains the stars.</summary>
    private bool _explainsStars;

    private MatchType MatchType => Core.Exists() && GameCore.Enabled ? Core.RefereeHolder.MatchType : MatchType.None;

    /// <summary>Whether the top bar shows stars that the player can earn.</summary>
    private bool EarnsStars => _own.IsPlaying && _topBar.ShowsStars;

    public void OnReceiveInitialData(MatchInitialStruct data)
    {
        CountFighters(data.PlayersCount, data.GuardsCount);
        NoteStars(data.StarUnits);
        _topBar.Kills = data.Kills;
        _topBar.SetPlayerTrophies(data.TrophiesDelta);
        _topBar.SetPlayerStars(data.StarUnits);
    }

    public void OnSomeoneDiesDetailed(SomeoneDiesDetailedStruct data)
    {
        if (!data.PlayerDied)
        {
            _topBar.Kills = data.Kills;
            OnSomeoneDies(Describe(data, data.MyId, _own.PlayerName, _own.Character, data.OtherId, data.OtherName, data.OtherChar));
        }
        else if (_lastDead != data.MyId)
        {
            // The referee reports a player's own death twice: once to all players, and once with details of the killer.
            OnSomeoneDies(Describe(data, data.OtherId, data.OtherName, data.OtherChar, data.MyId, _own.PlayerName, _own.Character));
        }
    }

    public void OnSomeoneDies(SomeoneDiesStruct data)
    {
        _lastDead = data.DeadId;
        _feed.Add(data);
        CountKill(data);
        if (_own.IsTeammate(data.DeadId))
            UpdateTeammateStatus(isDead: true, data);

        // A beaten player is no longer in the standings, but keeps the trophies and stars.
        _isBeaten |= _own.NetId != 0 && data.DeadId == _own.NetId;
        var stars = _isBeaten ? _topBar.Stars : data.StarsUnits;
        if (!_isBeaten)
            _topBar.SetPlayerTrophies(data.TrophiesDelta);

        CountFighters(data.PlayersCount, data.GuardsCount);
        if (_mostStars < stars || _playersAlive < 3)
            AnnouncePlayersAlive(stars);
        else if (_lacksStar)
            _topBar.SetPlayerStars(stars);

        NoteStars(stars);
    }

    /// <summary>Stops announcements: items that the last opponent drops do not matter any more.</summary>
    public void OnMatchFinished(MatchFinishedStruct data) => _announcements.Disable();

    public void OnTeammateGround(SomeoneDiesStruct data) => UpdateTeammateStatus(isDead: false, data);

    public void OnUniqueInteractions(UniqueInteractionsStruct data)
    {
        if (MatchType.IsTutorialMatch())
            return;

        var weapon = $"[weapon={data.UniqueType}={SkillRarity.Unique}] {GameCore.Config.SkillsConfig.GetLocalizedSkillName(data.UniqueType.ToString(), TextProcessingMode.AllLowerCase)}";
        if (data.IsGetting)
        {
            if (_unreadWeapon == data.UniqueType)
                _unread = null;

            _announcements.ShowLocalizedMessage(7, "gameplay_message_got_unique", NewsDuration, isToast: false, Stylize(data.PlayerName, data.PlayerChar, data.PlayerId), weapon);
            return;
        }

        ShowSoon(() => _announcements.ShowLocalizedMessage(8, "gameplay_message_drop_unique", NewsDuration, isToast: false, weapon), data.UniqueType);
        PointAtUnique(data.UniqueType);
    }

    public void OnUniqueSpawned()
    {
        if (MatchType.IsTutorialMatch())
            return;

        ShowSoon(() => _announcements.ShowLocalizedMessage(8, "legendary_guard_spawned", NewsDuration, isToast: true));
        if (GameCore.MatchReferee is { LegendaryGuardPlace: var place and not null })
            _arrows.PointAt(() => place = FollowLegendaryGuard(place), GameCore.Config.Find<CharactersConfigObject>()!.GetCharIcon(LegendaryGuard));
    }

    protected override void Start()
    {
        if (Core.Exists() && GameCore.Enabled)
            Core.RefereeHolder.AddObserver(this);
    }

    protected override void OnDestroy()
    {
        if (Core.Exists() && GameCore.Enabled)
            Core.RefereeHolder.RemoveObserver(this);
    }

    protected override void Update()
    {
        if (_unread != null && BattleStartView.IsOver)
            TellUnread(_unread);

        // A more urgent lesson has replaced the explanation.
        if (_explainsStars && !_lessons.Tells<StarsLesson>())
        {
            _explainsStars = false;
            CorrectPlayersLeft();
        }
    }

    /// <summary>Shows news that players act on as soon as the present line has been read and the lobby does not cover them.</summary>
    private void ShowSoon(Func<bool> show, SkillCategory? weapon = null) =>
        (_unread, _unreadWeapon, _shownUnread, _delayedUntil) = (show, weapon, null, Runtime.Current.Time.Now + SecondsToDelay);

    private void TellUnread(Func<bool> show)
    {
        var now = Runtime.Current.Time.Now;
        if (_shownUnread is { } shown)
        {
            if (now >= shown.Since + SecondsToRead)
                _unread = null;

            if (_unread == null || (_announcements.IsTelling && _announcements.CurrentAnnouncement.Item == shown.Item))
                return;

            // A more important line has replaced it too early.
            (_shownUnread, _delayedUntil) = (null, now + SecondsToDelay);
        }

        if (_announcements.IsTelling && now < _delayedUntil)
            return;

        if (show())
            _shownUnread = (_announcements.CurrentAnnouncement!.Item, now);
        else
            _unread = null;
    }

    /// <summary>
    /// Points an arrow to a unique weapon for as long as it lies on the ground. The weapon may arrive a little later than the news.
    /// </summary>
    private void PointAtUnique(SkillCategory category)
    {
        DroppableController? weapon = null;
        _arrows.PointAt(
            () => (IsUnique(weapon, category) ? weapon : weapon = FindUnique(category)) is var found && found.Exists() ? found.Transform.Position : null,
            GameCore.Config.SkillsConfig.GetFirstSubCategorySkillObject(category).GetInfraredIcon(SkillRarity.Unique));
    }

    private static bool IsUnique([NotNullWhen(true)] DroppableController? drop, SkillCategory category) =>
        drop.Exists() && !drop.IsGone && drop.SkillProfile is { Rarity: SkillRarity.Unique } skill && skill.Category == category;

    /// <summary>The weapon on the ground; the latest one if there are several.</summary>
    private static DroppableController? FindUnique(SkillCategory category)
    {
        DroppableController? last = null;
        foreach (var thing in SceneObjectContainer.GetSceneObjectsWithTag("Droppable"))
        {
            if (thing.GetComponent<DroppableController>() is { } drop && IsUnique(drop, category) && !(last.Exists() && last.NetId > drop.NetId))
                last = drop;
        }

        return last;
    }

    /// <summary>
    /// The last known position of the legendary guard: at first where it has appeared, later where the player has seen it. None after its death.
    /// </summary>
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

    private void NoteStars(int stars) => (_mostStars, _lacksStar) = (Math.Max(_mostStars, stars), stars < _mostStars);

    private void CountFighters(int players, int guards)
    {
        _playersAlive = players + guards;
        (_topBar.PlayersAlive, _topBar.CountsGuards) = (_playersAlive, guards > 0);

        // Corrects the shown announcement if further players die while it is read.
        if (_playersAlive > 2)
            CorrectPlayersLeft();
    }

    private void CorrectPlayersLeft() => _announcements.Correct(_playersLeft, DescribePlayersLeft(_explainsStars));

    /// <summary>Counts a kill, and announces a new leader in kills.</summary>
    private void CountKill(SomeoneDiesStruct data)
    {
        _killsDictionary[data.AttackerId] = _killsDictionary.GetValueOrDefault(data.AttackerId) + 1;

        // The top bar also knows the player's kills from before a return into the match.
        _killsDictionary[_own.NetId] = Math.Max(_killsDictionary.GetValueOrDefault(_own.NetId), _topBar.Kills);
        var kills = _killsDictionary[data.AttackerId];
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

    /// <param name="stars">The player's present number of stars.</param>
    private void AnnouncePlayersAlive(int stars)
    {
        // With two players left, another message replaces the number, which would be outdated soon.
        if (_playersAlive == 2)
            _announcements.ShowMessage(0, Localize("gameplay_message_showdown"), NewsDuration);

        var isShown = _playersAlive > 2 && _announcements.HasPlaceFor(PriorityOfPlayersLeft);
        if (isShown)
        {
            _explainsStars = EarnsStars && _lessons.Begin<StarsLesson>();
            _announcements.ShowMessage(PriorityOfPlayersLeft, DescribePlayersLeft(_explainsStars), _explainsStars ? SecondsToLearn : NewsDuration);
            _playersLeft = _announcements.CurrentAnnouncement!.Item;
        }

        if (isShown && EarnsStars && stars <= _topBar.MostStars)
            _starAnimator.AnimateStar(stars - 1);
        else
            _topBar.SetPlayerStars(stars);
    }

    private void UpdateTeammateStatus(bool isDead, SomeoneDiesStruct data)
    {
        if (MatchType.IsTutorialMatch())
            return;

        // A mate who is finished off at once is no longer down.
        var shown = _announcements.CurrentAnnouncement;
        var isCorrection = isDead && data.DeadId == _fall.Mate && shown.Exists() && shown.Item == _fall.Item;
        var isTold = _announcements.ShowMessage(
            isCorrection ? 9 : isDead ? 11 : 10,
            Localize(isDead ? "gameplay_message_teammate_died" : "gameplay_message_teammate_down", Stylize(data.DeadName, data.DeadChar, data.DeadId)),
            NewsDuration);
        if (isTold && !isDead)
            _fall = (data.DeadId, _announcements.CurrentAnnouncement!.Item);
    }

    private string Stylize(string? name, string? character, uint netId) =>
        _announcements.GetStylizedName(CharacterNames.Shown(name, character), character ?? "", netId == _apexPredator, StatusOf(netId, character));

    private PlayerMatchStatus StatusOf(uint netId, string? character) =>
        netId == _own.NetId ? PlayerMatchStatus.Yourself
        : _own.IsTeammate(netId) ? PlayerMatchStatus.Teammate
        : CharacterNames.IsGuard(character) ? PlayerMatchStatus.Generic
        : PlayerMatchStatus.Enemy;
}
