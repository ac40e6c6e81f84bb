namespace Engine.Network.Tests.Objects;

[Wire]
public readonly partial record struct Bite(float X, float Y);
