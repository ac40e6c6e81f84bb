using Game.Match.Movement;

namespace Game.Match.Status;

/// <summary>Lets a character run as fast as its new status values say.</summary>
public sealed partial class ResetSpeedOnChange : StatusValueOnChangeBehaviour
{
    public override void OnValueChanged(StatusSystem statusSystem, float newValue)
    {
        if (statusSystem.GetComponent<MovementController>() is { } movement)
            movement.ResetSpeed(0);
    }
}
