using System.Numerics;
using Game.Match.Flow;
using Game.Match.Input;
using Game.Match.Players;
using Game.Match.Simulation;

namespace Game.Match.Bots;

/// <summary>Chooses, while the lobby lasts, where a bot lands: with its team, or anywhere, and some near the legendary guard.</summary>
public sealed partial class BotLandingController : GameBehaviour, IGameFixedUpdateObserver
{
    private const int TicksBetweenDecisions = 60;
    private const float WithTeam = 20;
    private const float NearTeammate = 10;
    private const float NearLegendary = 40;
    private const float StickerChance = 0.001f;

    private PlayerController _player = null!;
    private Vector3 _target;
    private float _chooseAnotherPointProb = 0.2f;
    private float _choosePointNearUniqueProb = 0.04f;
    private int _ticks;

    private static MatchReferee Referee => GameCore.MatchReferee!;

    /// <summary>Nobody whose wishes count is in the team.</summary>
    private bool IsFree => _player.IsGuard || _player.Profile!.TeamId.Contains("Bot", StringComparison.Ordinal);

    public void FixedUpdateLoop()
    {
        if (Referee.State.HasStarted())
        {
            this.Destroy();
            return;
        }

        if (++_ticks <= TicksBetweenDecisions)
            return;

        _ticks = 0;
        ShowSticker();
        if (Vector3.DistanceSquared(Transform.Position, _target) < 1 && ChoosePlace() is { } place)
            GoTo(place);
    }

    protected override void AwakeCallback() => _player = GetComponent<PlayerController>()!;

    protected override void StartCallback() => _target = Transform.Position;

    private void GoTo(Vector3 place)
    {
        _target = place;
        GetComponent<GameInputController>()!.AddInput(new LandingPositionInput(new Vector2(place.X, place.Z)), sendToServer: false, serverValidation: false);
    }

    private Vector3? ChoosePlace()
    {
        var team = _player.IsGuard ? [] : Referee.MatchMaker.GetPlayers(_player.Profile!.TeamId);
        if ((FindFarMember(team, onlyPeople: true) ?? FindFarMember(team, onlyPeople: false)) is { } mate)
            return PhysicsHelper.GetRandomPointInPlane(mate, NearTeammate, _random);

        if (!IsFree)
            return null;

        if (!_player.IsGuardUnique && _random.NextDouble() < _choosePointNearUniqueProb)
        {
            _choosePointNearUniqueProb = 1;
            return PhysicsHelper.GetRandomPointInPlane(Referee.GuardManager.UniqueGuardPosition, NearLegendary, _random);
        }

        if (_random.NextDouble() >= _chooseAnotherPointProb)
            return null;

        _chooseAnotherPointProb /= 2;
        return PhysicsHelper.GetRandomPointInPlane(_random);
    }

    /// <summary>Where the first other member is, if that is too far away.</summary>
    private Vector3? FindFarMember(IReadOnlyList<SceneObject> team, bool onlyPeople)
    {
        for (var i = 0; i < team.Count; i++)
        {
            if (team[i] == SceneObject || (onlyPeople && team[i].GetComponent<PlayerController>() is { IsBot: true }))
                continue;

            var place = team[i].Transform.Position;
            return Vector3.DistanceSquared(place, Transform.Position) > WithTeam * WithTeam ? place : null;
        }

        return null;
    }

    private void ShowSticker()
    {
        if (_random.NextDouble() < StickerChance && _player.Profile!.StickerDeck is { Length: > 0 } stickers)
            GetComponent<GameInputController>()!.AddInput(new LandingStickerGameInput(stickers[Runtime.Current.Random.Next(stickers.Length)]), sendToServer: true, serverValidation: false);
    }
}
