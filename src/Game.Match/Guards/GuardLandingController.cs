/*
 * Sends a guard on short random walks until the match starts, when the component destroys itself.
 * Every 31st tick it checks whether the guard has arrived, and Stroll then picks a point from the
 * area given to Setup.
 */
using System.Numerics;
using Game.Match.Animals;
using Game.Match.Flow;
using Game.Match.Input;
using Game.Match.Simulation;

namespace Game.Match.Guards;

/// <summary>Lets a guard stroll about its part of the arena during the lobby.</summary>
public sealed partial class GuardLandingController : GameBehaviour, IGameFixedUpdateObserver
{
    private const int TicksBetweenDecisions = 30;
    private const float LongestWalk = 5;
    private const double ChanceToStay = 0.65;

    private SpawnArea _spawnArea;
    private Vector3 _target;
    private int _ticks;

    public void Setup(SpawnArea spawnArea) => _spawnArea = spawnArea;

    public void FixedUpdateLoop()
    {
        if (GameCore.MatchReferee!.State.HasStarted())
        {
            this.Destroy();
            return;
        }

        if (++_ticks <= TicksBetweenDecisions)
            return;

        _ticks = 0;
        // Once within 1 unit of the target, a guard sets off at 35% of the checks.
        if (Vector3.DistanceSquared(Transform.Position, _target) < 1 && _random.NextDouble() >= ChanceToStay)
            Stroll();
    }

    /// <summary>
    /// Counts the guard as arrived from the start; with the default target, one far from the origin
    /// would never stroll.
    /// </summary>
    protected override void StartCallback() => _target = Transform.Position;

    private void Stroll()
    {
        var way = _spawnArea.GetRandomPosition() - Transform.Position;
        // A way of 12 units is cut to 5 in the same direction.
        if (way.Length() > LongestWalk)
            way = Vector3.Normalize(way) * LongestWalk;

        _target = Transform.Position + way;
        GetComponent<GameInputController>()!.AddInput(new LandingPositionInput(new Vector2(_target.X, _target.Z)), sendToServer: false, serverValidation: false);
    }
}
