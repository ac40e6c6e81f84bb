namespace Game.Match.Hosting;

/// <summary>The settings of a match server.</summary>
public sealed class ServerDefines
{
    public const ushort DefaultServerPort = 7788;

    /// <summary>Where UDP and TCP listen.</summary>
    public ushort ServerPort { get; set; } = DefaultServerPort;

    /// <summary>Where in the world the server stands.</summary>
    public string RoomRegion { get; set; } = "local";

    /// <summary>Players may use the developers' cheats.</summary>
    public bool CheatsEnabled { get; set; }
}
