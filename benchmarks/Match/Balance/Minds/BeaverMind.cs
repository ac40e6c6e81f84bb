/*
 * Plays the special in two ways, depending on whether a target exists. In a fight that it expects
 * to lose, the bot presses it towards an enemy at middle distance; alone, hurt and on safe ground,
 * it presses it straight ahead and starts a timed meal. During the meal ordinary movement is off,
 * and FixedUpdateLoop steps the bot forward instead.
 */
using System.Numerics;
using Game.Match.Animals;
using Game.Match.Bots;
using Game.Match.Simulation;
using Game.Platform.Geometry;

namespace Benchmarks.Match;

/// <summary>Places a log between itself and an enemy that shoots at it, and eats one in safety when it is hurt.</summary>
[PlaysToMeasure(CharacterEnum.Beaver)]
internal sealed partial class BeaverMind : PlayerBotController
{
    private const float Hungry = 0.85f;
    private const float NearestShot = 5;
    private const float FarthestShot = 12;
    private const int TicksToEat = 3 * GameConstants.TicksPerSecond;

    private Vector2 _meal;
    private int _endTick;

    public override bool CanMove => !IsEating && base.CanMove;

    /// <summary>
    /// A target interrupts the meal, which resumes if the target is gone before _endTick.
    /// </summary>
    private bool IsEating => GameCore.Tick < _endTick && !Memory.Target.Exists();

    public override void FixedUpdateLoop()
    {
        base.FixedUpdateLoop();
        if (IsEating && !Health.IsDead())
            Route.Step(_meal);
    }

    protected override bool CheckUseSpecial() =>
        Special.IsReady && (Memory.Target.Exists() ? Special.IsTargetWithin(FarthestShot) && !Special.IsTargetWithin(NearestShot) && !CanIWinThisBattle(Memory.Target) : Health.CurrentHealthPercent < Hungry && IsOnSafeArea());

    protected override void UseSpecial()
    {
        // Stored, so that all steps of a meal keep this direction.
        _meal = Transform.Forward.ToVector2();
        if (Memory.Target.Exists())
        {
            Special.Press(Special.ToTarget, ticksWithoutAim: 5);
            return;
        }

        _endTick = GameCore.Tick + TicksToEat;
        Special.Press(_meal, ticksWithoutAim: 5);
    }
}
