/*
 * Locks movement through the player's MovementController and finishes at once, so the sequence
 * goes on during the lock unless an AwaitTime step holds it back.
 */
using Game.Match.Animals;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Match.Specials;

/// <summary>Locks the player's movement for some ticks.</summary>
public sealed partial class DisableInput : SkillAction
{
    public override bool Execute(SkillSequencer context, NetworkData parameters, int deltaTick)
    {
        if (context.PlayerController.GetComponent<MovementController>() is not { } movement)
            return false;

        // The lock is counted from the present tick.
        movement.LockMovement(LockOrigin.Unknown, parameters.Get<int>(NetworkDataType.Duration), GameCore.Tick);
        return true;
    }
}
