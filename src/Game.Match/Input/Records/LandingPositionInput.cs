using System.Numerics;
using Engine.Network;

namespace Game.Match.Input;

/// <summary>The player chooses where to land.</summary>
/// <param name="position">The place on the ground.</param>
public sealed class LandingPositionInput(Vector2 position) : GameInput
{
    internal LandingPositionInput(NetworkReader reader) : this(reader.ReadVector2())
    {
    }

    public Vector3 Position => new(position.X, 0, position.Y);

    public override InputType GetInputType() => InputType.LandingPosition;

    protected override void SerializeInternal(NetworkWriter writer) => writer.WriteVector2(position);
}
