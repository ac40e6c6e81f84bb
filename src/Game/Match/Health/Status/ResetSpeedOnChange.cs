using Engine;
using Game.Match.Core;

namespace Game.Match.Health;

/// <summary>Lets a character run as fast as its new status values say.</summary>
public sealed partial class ResetSpeedOnChange : StatusValueOnChangeBehaviour
{
    public override void OnValueChanged(StatusSystem statusSystem, float newValue)
    {
        if (statusSystem.GetComponent<MovementController>() is { } movement)
            movement.ResetSpeed(0);
    }
}
