using System.Numerics;

namespace Game.Match.Animals;

/// <summary>Spins a flying antler.</summary>
public sealed partial class ViolentHornsProjectileRenderer : Behaviour
{
    /// <summary>Degrees per second.</summary>
    [Field] private float _turn = 1100;

    protected override void Update() => Transform.Rotation *= Quaternion.CreateFromAxisAngle(Vector3.UnitY, _turn * Runtime.Current.Time.Delta * MathF.PI / 180);
}
