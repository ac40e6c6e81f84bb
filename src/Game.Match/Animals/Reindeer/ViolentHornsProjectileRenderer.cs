using System.Numerics;

namespace Game.Match.Animals;

/// <summary>An antler on its way, which spins like a boomerang.</summary>
public sealed partial class ViolentHornsProjectileRenderer : Behaviour
{
    /// <summary>Degrees a second.</summary>
    [Field] private float _turn = 1100;

    protected override void Update() => Transform.Rotation *= Quaternion.CreateFromAxisAngle(Vector3.UnitY, _turn * Runtime.Current.Time.Delta * MathF.PI / 180);
}
