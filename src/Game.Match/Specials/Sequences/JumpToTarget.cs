/*
 * Moves the player over several frames by a growing share of the distance still left, until _delta
 * reaches 1 and SkillSequence moves on.
 */
using System.Numerics;
using Game.Match.Animals;
using Game.Match.Movement;
using Game.Match.Skills;

namespace Game.Match.Specials;

/// <summary>Moves the player towards the object of the sequencer's input component, and slows down near it.</summary>
public sealed partial class JumpToTarget : SkillAction
{
    private float _delta;

    public override void Initialize() => _delta = 0;

    public override bool ShouldExit() => _delta >= 1;

    public override bool Execute(SkillSequencer context, NetworkData parameters, int deltaTick)
    {
        if (context.PlayerController.GetComponent<MovementController>() is { } movement)
            movement.SetPosition(Vector3.Lerp(movement.Transform.Position, context.GameInputController.Transform.Position, Math.Clamp(_delta, 0, 1)));

        // Grows after the move, so the first frame uses a share of 0. With Speed 5 and 100 ticks a
        // frame, the shares are 0 and 0.5, then the step ends.
        _delta = MathF.Min(_delta + deltaTick * 0.001f * parameters.Get<float>(NetworkDataType.Speed), 1);
        return true;
    }
}
