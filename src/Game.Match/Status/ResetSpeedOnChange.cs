using Game.Match.Movement;

namespace Game.Match.Status;

/// <summary>Updates a character's speed after a change of its status values.</summary>
public sealed partial class ResetSpeedOnChange : StatusValueOnChangeBehaviour
{
    public override void OnValueChanged(StatusSystem statusSystem, float newValue)
    {
        if (statusSystem.GetComponent<MovementController>() is { } movement)
            movement.ResetSpeed(0);
    }
}
