using Engine.Network;

namespace Game.Match.Characters;

/// <summary>A profile as bytes, the form in which profiles travel; two are equal when their bytes are.</summary>
public readonly struct ProfileDataStruct(byte[]? data) : IWireRecord<ProfileDataStruct>, IEquatable<ProfileDataStruct>
{
    private readonly byte[]? _data = data;

    public byte[] Data => _data ?? [];

    public static ProfileDataStruct Read(NetworkReader reader) => new(reader.ReadBytesWithSize());

    public void Write(NetworkWriter writer) => writer.WriteBytesWithSize(Data);

    public bool Equals(ProfileDataStruct other) => Data.AsSpan().SequenceEqual(other.Data);

    public override bool Equals(object? obj) => obj is ProfileDataStruct other && Equals(other);

    public override int GetHashCode()
    {
        var hash = new HashCode();
        hash.AddBytes(Data);
        return hash.ToHashCode();
    }
}
