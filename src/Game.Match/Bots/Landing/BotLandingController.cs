/*
 * Moves a bot's landing place around until the match starts, then removes itself. At intervals it
 * may show a sticker and, once the bot has reached its last target, asks ChoosePlace for another.
 * Team members follow their leader, while free bots draw places with changing probabilities. GoTo
 * stores the result as the new target and sends it as the bot's input.
 */
using System.Numerics;
using Game.Match.Arena;
using Game.Match.Flow;
using Game.Match.Input;
using Game.Match.Players;
using Game.Match.Simulation;

namespace Game.Match.Bots;

/// <summary>Selects a bot's landing place in the lobby: near its team, at random, or sometimes near the legendary guard.</summary>
public sealed partial class BotLandingController : GameBehaviour, IGameFixedUpdateObserver
{
    [Dependency] private static partial GameCore Core { get; }

    private const int TicksBetweenDecisions = 60;
    private const float NearTeammate = 10;
    private const float NearLegendary = 40;
    private const float StickerChance = 0.001f;

    private PlayerController _player = null!;
    private Vector3 _target;
    /// <summary>
    /// Halved after each random move, from 0.2 to 0.1 to 0.05, so a bot gradually settles.
    /// </summary>
    private float _chooseAnotherPointProb = 0.2f;
    private float _choosePointNearUniqueProb = 0.04f;
    private int _ticks;

    private static MatchReferee Referee => GameCore.MatchReferee!;

    /// <summary>True if the team has no player who decides where to land.</summary>
    private bool IsFree => _player.IsGuard || _player.Profile!.TeamId.Contains("Bot", StringComparison.Ordinal);

    public void FixedUpdateLoop()
    {
        if (Referee.State.HasStarted())
        {
            this.Destroy();
            return;
        }

        // The counter must exceed 60, so a decision falls on every 61st call.
        if (++_ticks <= TicksBetweenDecisions)
            return;

        _ticks = 0;
        ShowSticker();
        // ChoosePlace runs only within one unit of the target, so a bot still on its way neither
        // draws nor changes its probabilities.
        if (Vector3.DistanceSquared(Transform.Position, _target) < 1 && ChoosePlace() is { } place)
            GoTo(place);
    }

    protected override void AwakeCallback() => _player = GetComponent<PlayerController>()!;

    /// <summary>
    /// Starting at its own position, the bot counts as arrived and can choose at its first
    /// decision.
    /// </summary>
    protected override void StartCallback() => _target = Transform.Position;

    private void GoTo(Vector3 place)
    {
        _target = place;
        GetComponent<GameInputController>()!.AddInput(new LandingPositionInput(new Vector2(place.X, place.Z)), sendToServer: false, serverValidation: false);
    }

    /// <summary>
    /// Null means to stay. The order matters: a bot with another leader never gets to the random
    /// choices, and stays if it is already close enough to him.
    /// </summary>
    private Vector3? ChoosePlace()
    {
        // A bot that landed elsewhere would leave its team to fight alone.
        if (!_player.IsGuard && Referee.MatchMaker.FindLeader(_player.Profile!.TeamId) is var leader && leader.Exists() && leader != SceneObject)
            return Vector3.DistanceSquared(leader.Transform.Position, Transform.Position) > MatchMaker.WithTeam * MatchMaker.WithTeam ? PhysicsHelper.GetRandomPointInPlane(leader.Transform.Position, NearTeammate, _random) : null;

        if (!IsFree)
            return null;

        if (!_player.IsGuardUnique && _random.NextDouble() < _choosePointNearUniqueProb)
        {
            // After the first hit each later draw succeeds, because NextDouble is below 1. The bot
            // then keeps choosing places around the legendary guard.
            _choosePointNearUniqueProb = 1;
            return PhysicsHelper.GetRandomPointInPlane(Referee.GuardManager.UniqueGuardPosition, NearLegendary, _random);
        }

        if (_random.NextDouble() >= _chooseAnotherPointProb)
            return null;

        _chooseAnotherPointProb /= 2;
        return DrawPlace();
    }

    /// <summary>Returns a random place on the ground, inside of the zone's first circle.</summary>
    private Vector3 DrawPlace()
    {
        var place = PhysicsHelper.GetRandomPointInPlane(_random);
        // Applies only to an enabled zone with a specified centre. With a radius of 50, a place 60
        // away gives 3600 > 2500 and is replaced by one drawn within the circle.
        return Core.CurrentRuleset is { EnableRedZone: true, RedZoneData: var zone } && zone.Exists() && zone.InitialCenter == InitialCenterType.Specified
            && Vector3.DistanceSquared(place, zone.InitialCenterPosition) > zone.InitialRadius * zone.InitialRadius
            ? PhysicsHelper.GetRandomPointInPlane(zone.InitialCenterPosition, zone.InitialRadius, _random)
            : place;
    }

    private void ShowSticker()
    {
        // Drawn once per decision, so a sticker comes about once in 1000 decisions, and only from
        // a deck that is not empty.
        if (_random.NextDouble() < StickerChance && _player.Profile!.StickerDeck is { Length: > 0 } stickers)
            GetComponent<GameInputController>()!.AddInput(new LandingStickerGameInput(stickers[Runtime.Current.Random.Next(stickers.Length)]), sendToServer: true, serverValidation: false);
    }
}
