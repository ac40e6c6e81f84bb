using Protos;

namespace Backend.Hosting;

/// <summary>How a server of accounts is set up.</summary>
/// <param name="Config">The game configuration in force.</param>
/// <param name="File">Keeps the accounts; without one, they are gone with the server.</param>
public sealed record AccountServerOptions(ConfigGameInfo Config, string? File = null)
{
    public TimeProvider Clock { get; init; } = TimeProvider.System;

    /// <summary>Draws what players win. One thread uses it.</summary>
    public Random Random { get; init; } = new();

    /// <summary>Lets every request make sure that all it has changed is stored: for tests, since it takes time.</summary>
    public bool ChecksTouches { get; init; }
}
