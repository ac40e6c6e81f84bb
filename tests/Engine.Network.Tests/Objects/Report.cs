namespace Engine.Network.Tests.Objects;

/// <summary>At the end of a match the server asks each client for its state; the client answers with <see cref="Match.Describe"/>.</summary>
[Wire]
public readonly partial record struct Report(string? Text);
