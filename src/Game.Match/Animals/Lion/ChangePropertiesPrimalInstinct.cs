using Game.Match.Instincts;

namespace Game.Match.Animals;

/// <summary>Lets the lion roar all around.</summary>
public sealed partial class ChangePropertiesPrimalInstinct : PrimalInstinct, IRoarModifier
{
    [Field] private float _modifiedRange = 4;
    [Field] private short _modifiedAngle = 360;

    public bool IsComponentEnabled() => IsEnabled;

    public float GetModifiedRange() => _modifiedRange;

    public short GetModifiedAngle() => _modifiedAngle;
}
