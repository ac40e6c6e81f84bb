/*
 * Supplies a replacement range and angle, which RoarGunController uses instead of the skill's data
 * as long as this instinct is enabled.
 */
using Game.Match.Instincts;

namespace Game.Match.Animals;

/// <summary>Makes the lion's roar reach in all directions.</summary>
public sealed partial class ChangePropertiesPrimalInstinct : PrimalInstinct, IRoarModifier
{
    [Field] private float _modifiedRange = 4;
    [Field] private short _modifiedAngle = 360;

    public bool IsComponentEnabled() => IsEnabled;

    public float GetModifiedRange() => _modifiedRange;

    public short GetModifiedAngle() => _modifiedAngle;
}
