namespace Engine.Network.Tests.Objects;

/// <summary>A record with a base record, and a wire form that applies to all its numbers.</summary>
[Wire(WireForm.Fixed)]
public sealed partial record Howl(byte Voice, int Length, [Wire(WireForm.Byte)] RemoteCallKind Kind, [Wire(WireForm.Packed)] int Echoes) : Sound(Voice)
{
    public bool Heard { get; init; }
}

public abstract record Sound(byte Voice);
