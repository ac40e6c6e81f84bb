namespace Engine.Network.Tests.Objects;

/// <summary>The server asks at the end of a match what a client knows; the client answers with <see cref="Match.Describe"/>.</summary>
[Wire]
public readonly partial record struct Report(string? Text);
