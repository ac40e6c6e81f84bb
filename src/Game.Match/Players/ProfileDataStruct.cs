using System.Runtime.CompilerServices;
using Engine.Network;

namespace Game.Match.Players;

/// <summary>A profile as bytes, as it is sent.</summary>
/// <remarks>
/// Compared by reference, not by content: a skill that is given again
/// must reach the clients, even if its bytes are equal to the last one's.
/// </remarks>
public readonly struct ProfileDataStruct(byte[]? data) : IWireRecord<ProfileDataStruct>, IEquatable<ProfileDataStruct>
{
    private readonly byte[]? _data = data;

    public byte[] Data => _data ?? [];

    public static ProfileDataStruct Read(NetworkReader reader) => new(reader.ReadBytesWithSize());

    public void Write(NetworkWriter writer) => writer.WriteBytesWithSize(Data);

    public bool Equals(ProfileDataStruct other) => ReferenceEquals(Data, other.Data);

    public override bool Equals(object? obj) => obj is ProfileDataStruct other && Equals(other);

    public override int GetHashCode() => RuntimeHelpers.GetHashCode(Data);
}
