using System.Runtime.CompilerServices;
using Engine.Network;

namespace Game.Match.Players;

/// <summary>A profile as bytes, the form in which profiles travel.</summary>
/// <remarks>Two are equal only when they are the same array: a skill that is handed out anew has to reach the clients, even if its bytes are those of the last one.</remarks>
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
