using System.Globalization;
using Game.Account.AbTests;
using Game.Match.Animals;
using Game.Match.Cameras;
using Game.Match.Flow;
using Game.Match.Players;
using Game.Match.Rulesets;
using Game.Match.Simulation;
using Game.Match.Teams;
using Game.Metagame;
using Game.Screens.Results;
using MatchType = Game.Match.Flow.MatchType;

namespace Game.Screens.Hud;

/// <summary>Leads a player through the end of a match: from the card after a death to watching others, and to the winners.</summary>
public sealed partial class MatchEndController : Behaviour, IMatchRefereeObserver
{
    [Dependency] private partial GameCore? Core { get; }
    [Dependency] private partial MainPlayerHolder? MainPlayer { get; }
    [Dependency] private partial MatchExit? Exit { get; }
    [Dependency] private partial MetagameCacheCollection? Caches { get; }

    /// <summary>Up to this position, a dead player waits for the winners, who usually follow at once.</summary>
    private const int LastPlaceToWait = 2;

    /// <summary>Before this tick no player has died yet, so that the initial number of players is complete.</summary>
    private const int LatestStartTick = 5 * GameConstants.TicksPerSecond;

    private const float LongestWait = 3;

    /// <summary>How long players see the last fighter fall before the winners are shown.</summary>
    private const float LastBlowSeconds = 1.4f;

    [Field] private GameplayView _view = null!;
    [Field] private GameplayDeathView _deathView = null!;
    [Field] private GameplaySpectateView _spectateView = null!;
    [Field] private GameplayWinnerView _winnerView = null!;

    private int _fighters;
    private uint _ownId;
    private bool _isOver;

    /// <summary>
    /// Counts players and guards for the player's final position. A client that rejoins late only knows those who are left, and does not count.
    /// </summary>
    public void OnReceiveInitialData(MatchInitialStruct data)
    {
        if (GameCore.MatchReferee is not { TicksSinceMatchStarted: > LatestStartTick })
            _fighters = Math.Max(_fighters, data.PlayersCount + data.GuardsCount);
    }

    public void OnMatchEnded(MatchEndedStruct data, bool isServer)
    {
        if (isServer || _view.Layout == HudLayout.Over)
            return;

        // Watching others teaches nothing, so a tutorial match ends here.
        if (data.RankPosition > LastPlaceToWait && Core is { RefereeHolder.MatchType: MatchType.TutorialMatch })
            StartRoutine(LeaveAfterFall());
        else if (data.RankPosition > LastPlaceToWait)
            ShowDefeat(data.RankPosition);
        else
            StartRoutine(ShowDeathViewLater(data.RankPosition));
    }

    /// <summary>Adds the killer to the card. This message may come before or after the final position.</summary>
    public void OnSomeoneDiesDetailed(SomeoneDiesDetailedStruct data)
    {
        if (data.PlayerDied)
            _deathView.SetupAttackerInfo(data, FindProfile(data.OtherId));
    }

    public void OnReconnectAsSpectator(ReconnectAsSpectatorStruct data)
    {
        _deathView.SetupAttackerInfo(data.PlayerDiedDetail, FindProfile(data.PlayerDiedDetail.OtherId));
        ShowDeathView(data.MatchEnded.RankPosition);
    }

    public void OnMatchFinished(MatchFinishedStruct data)
    {
        if (_isOver)
            return;

        _isOver = true;
        if (_deathView.HasAppeared)
        {
            ShowWinners(data);
            return;
        }

        // A player whose death has ended the match sees the own fall, and then the winners.
        _deathView.Hide();
        StartRoutine(ShowLastBlow(data));
    }

    protected override void Start()
    {
        MainPlayer?.AddStartHandler(LeaveControls);
        if (Core.Exists() && GameCore.Enabled)
            Core.RefereeHolder.AddObserver(this);
    }

    protected override void Update()
    {
        // Later it would be the id of the watched player.
        if (_ownId == 0 && MainPlayer is { IsLocal: true, Behaviour: { } player })
            _ownId = player.NetId;

        if (_view.Layout is not (HudLayout.Fallen or HudLayout.Watching) || !GameCore.Enabled || GameCore.TeamManager is not { } teams)
            return;

        var (team, foughtOn) = (FindOwnTeam(teams), _deathView.TeamFightsOn);
        _deathView.TeamFightsOn = teams.HasOthers(team, _ownId);

        // A player who rejoins after the whole team has died cannot tell the team's position.
        if (teams.TeamSize > 1 && !_deathView.TeamFightsOn && _deathView.TeamPlace == 0 && (foughtOn || _ownId > 0))
            _deathView.TeamPlace = _spectateView.TeamPlace = 1 + teams.CountOtherTeams(team);
    }

    protected override void OnDestroy()
    {
        MainPlayer?.RemoveStartHandler(LeaveControls);
        if (Core.Exists() && GameCore.Enabled)
            Core.RefereeHolder.RemoveObserver(this);
    }

    /// <summary>
    /// Hides the controls once the client follows another player. The card about the player's death may come later, or not at all before the winners,
    /// and the controls would show the health and weapons of whom the client follows.
    /// </summary>
    private void LeaveControls()
    {
        if (_view.Layout == HudLayout.Playing && MainPlayer is { IsLocal: false })
            _view.Layout = HudLayout.Falling;
    }

    /// <summary>The player's team. After rejoining as a dead player, it is only known by its id as a text.</summary>
    private byte FindOwnTeam(TeamManager teams) =>
        _ownId == 0 && MainPlayer?.SpectatorHolder.Behaviour is var spectator && spectator.Exists() ? teams.GetTeamId(spectator.TeamId) : teams.FindSide(_ownId);

    private IEnumerator<Wait> LeaveAfterFall()
    {
        yield return Engine.Wait.Seconds(LastBlowSeconds);
        Exit?.Leave();
    }

    /// <summary>Shows the end of the last fight before the winners.</summary>
    private IEnumerator<Wait> ShowLastBlow(MatchFinishedStruct data)
    {
        yield return Engine.Wait.Seconds(LastBlowSeconds);
        ShowWinners(data);
    }

    private void ShowWinners(MatchFinishedStruct data)
    {
        // A match that the player's own program hosts ends as a draw when the player leaves.
        if (Exit is { Left.IsCompleted: true })
            return;

        var winners = data.Winners ?? [];
        var isDeathmatch = Core is { CurrentRuleset: RulesetDataTDM };
        var hasWon = Array.Exists(winners, static winner => winner.IsLocalPlayer());
        var result = !hasWon ? PlayerGameResultType.Loser : data.IsDraw ? PlayerGameResultType.Draw : PlayerGameResultType.Winner;
        if (isDeathmatch && result == PlayerGameResultType.Draw && MainPlayer?.Behaviour is var player && player.Exists())
            winners = Array.FindAll(winners, winner => Core!.RefereeHolder.IsSameTeam(player.NetId, winner.PlayerNetId, strongOnly: false));

        _view.Layout = HudLayout.Over;
        _deathView.Hide();
        _spectateView.Hide();
        var camera = GameplayCameraController.Main;
        if (camera.Exists())
            camera.SetMatchWinners(winners, hasSubtitle: isDeathmatch || !hasWon);

        var overview = isDeathmatch ? DescribePlayers(data) : null;
        Exit?.Overview = overview;
        _winnerView.Setup(data, winners, result, isDeathmatch, HasTeamWon(winners), overview);
    }

    /// <summary>Whether the player's team has won. The list of winners only contains survivors.</summary>
    private bool HasTeamWon(MatchFinishedPlayerStruct[] winners) =>
        GameCore.TeamManager is { } teams && FindOwnTeam(teams) is > 0 and var own && Array.Exists(winners, winner => teams.FindSide(winner.PlayerNetId) == own);

    /// <summary>Shows the card. In one A/B test, players watch others at once.</summary>
    private void ShowDefeat(int rank)
    {
        if (Caches?.Account.IsAbTestFeatureOn("hide_death_screen") == true)
            Watch(rank);
        else
            ShowDeathView(rank);
    }

    private IEnumerator<Wait> ShowDeathViewLater(int rank)
    {
        yield return Engine.Wait.Seconds(LongestWait);

        // The last opponents may fight against guards for a long time.
        if (!_isOver && MainPlayer?.SpectatorHolder.Behaviour is var spectator && spectator.Exists())
            ShowDefeat(rank);
    }

    private void ShowDeathView(int rank)
    {
        if (_view.Layout == HudLayout.Over)
            return;

        _view.Layout = HudLayout.Fallen;
        _deathView.Setup(rank, _fighters, () => Watch(rank));
    }

    private void Watch(int rank)
    {
        _deathView.Hide();
        _view.Layout = HudLayout.Watching;
        _spectateView.Setup(rank);
    }

    /// <summary>The profile of a player, who may be out of view by now; none if the client has never met the player.</summary>
    private PlayerProfile? FindProfile(uint netId) => MainPlayer?.MetPlayers.GetValueOrDefault(netId);

    private MatchOverview? DescribePlayers(MatchFinishedStruct data)
    {
        var rules = Core!.CurrentRuleset.RulesCollection?.GetRulesComponent<ScoreVictoryRules>();
        if (!rules.Exists() || GameCore.TeamManager is not { } teams)
            return null;

        var own = MainPlayer?.Behaviour is var player && player.Exists() ? player.NetId : 0;
        var (ownTeam, characters) = (teams.GetTeamId(own), GameCore.Config.Find<CharactersConfigObject>()!);
        var players = ((MatchFinishedPlayerStruct[])[.. data.Winners ?? [], .. data.Losers ?? []]).OrderByDescending(PointsOf).Select(one => new OverviewPromptPanelModel(
            CharacterNames.Shown(one.PlayerName, one.PlayerCharacterKey), one.ClanName ?? "",
            PointsOf(one).ToString(CultureInfo.InvariantCulture), characters.GetCharIcon(one.PlayerCharacterKey ?? "", one.PlayerSkinId))
        {
            IsMvp = one.PlayerNetId == data.MvpNetId,
            IsSubscriber = one.IsSubscriber,
            IsCurrentPlayer = one.PlayerNetId == own,
            IsCurrentPlayerTeam = teams.GetTeamId(one.PlayerNetId) == ownTeam,
        });
        return new MatchOverview([.. players], new Dictionary<uint, long>(rules.PlayerPointsById), rules.TeamPointsById.GetValueOrDefault(ownTeam), rules.TeamPointsById.Where(team => team.Key != ownTeam).Sum(static team => team.Value));

        long PointsOf(MatchFinishedPlayerStruct player) => rules.PlayerPointsById.GetValueOrDefault(player.PlayerNetId);
    }
}
