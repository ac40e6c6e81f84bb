/*
 * Carries a place and what is to be seen there, the latter as a single byte.
 */
using System.Numerics;
using Engine.Network;

namespace Game.Match.Input;

/// <summary>The player points something out to the team.</summary>
public sealed class NotifyTeamInput(Vector2 position, NotifyTeamType notifyType) : GameInput
{
    /// <summary>
    /// The arguments are read from left to right, so the position comes off the reader before the
    /// type, just as SerializeInternal writes them.
    /// </summary>
    internal NotifyTeamInput(NetworkReader reader) : this(reader.ReadVector2(), (NotifyTeamType)reader.ReadByte())
    {
    }

    /// <summary>The place on the ground.</summary>
    public Vector2 Position { get; } = position;

    public NotifyTeamType NotifyType { get; } = notifyType;

    public override InputType GetInputType() => InputType.NotifyTeam;

    protected override void SerializeInternal(NetworkWriter writer)
    {
        writer.WriteVector2(Position);
        writer.WriteByte((byte)NotifyType);
    }
}
