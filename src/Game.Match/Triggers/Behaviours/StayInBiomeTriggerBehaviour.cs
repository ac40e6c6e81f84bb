/*
 * Remembers the tick at which the player stopped and raises an event at every fixed update until
 * movement starts again, so a checker can measure the stay from the two ticks.
 */
using System.Numerics;
using Game.Match.Arena;
using Game.Match.Movement;
using Game.Match.Simulation;

namespace Game.Match.Triggers;

/// <summary>Triggers skills while the player stands still.</summary>
public sealed partial class StayInBiomeTriggerBehaviour : TriggerBehaviour<StayInBiomeData>, IBiomeObserver, IMovement, IGameFixedUpdateObserver
{
    private const int NotStaying = -1;

    private BiomeType _currentBiome;
    private int _stayingSinceTick = NotStaying;

    /// <summary>
    /// A new biome does not restart the stay: ticks spent still in the old one keep counting.
    /// </summary>
    public void OnBiomeChange(BiomeType oldBiome, BiomeType newBiome) => _currentBiome = newBiome;

    public void OnStopMoving()
    {
        // A repeated stop keeps the first tick: stops at 100 and 120 leave 100.
        if (_stayingSinceTick == NotStaying)
            _stayingSinceTick = Tick;
    }

    public void OnStartMoving() => _stayingSinceTick = NotStaying;

    public void OnForceAdded(Vector3 force, MovementForceType forceType)
    {
    }

    public void AddPredictedForce(Vector2 force, int tick)
    {
    }

    public void FixedUpdateLoop()
    {
        if (_stayingSinceTick != NotStaying)
            CheckTrigger(new StayInBiomeData(_currentBiome, Tick, _stayingSinceTick));
    }
}
