namespace Engine.Network.Tests.Objects;

/// <summary>A record of a family, with a form that holds for all its numbers.</summary>
[Wire(WireForm.Fixed)]
public sealed partial record Howl(byte Voice, int Length, [Wire(WireForm.Byte)] RemoteCallKind Kind, [Wire(WireForm.Packed)] int Echoes) : Sound(Voice)
{
    public bool Heard { get; init; }
}

public abstract record Sound(byte Voice);
