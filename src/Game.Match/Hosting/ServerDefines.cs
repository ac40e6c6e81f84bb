using System.Globalization;

namespace Game.Match.Hosting;

/// <summary>The settings of a match server, each of which an environment variable can change.</summary>
public sealed class ServerDefines
{
    /// <summary>Where UDP and TCP listen.</summary>
    public ushort ServerPort { get; set; } = Read<ushort>("SERVER_PORT", 7788);

    /// <summary>Only players of this machine come.</summary>
    public bool IsLoopback { get; set; }

    /// <summary>Where in the world the server stands.</summary>
    public string RoomRegion { get; set; } = Read("ROOM_REGION", "na");

    /// <summary>Players may use the developers' cheats.</summary>
    public bool CheatsEnabled { get; set; } = Read("CHEATS_ENABLED", false);

    /// <summary>Matches that one process hosts before it asks to be replaced.</summary>
    public int ReinitializeLimit { get; set; } = Read("REINITIALIZE_LIMIT", 7);

    /// <summary>Whoever died while his connection was lost may come back to look on.</summary>
    public bool ReconnectAsSpectator { get; set; } = Read("RECONNECT_AS_SPECTATOR", false);

    private static T Read<T>(string variable, T standard) where T : IParsable<T>
    {
        var text = Environment.GetEnvironmentVariable(variable);
        if (string.IsNullOrEmpty(text))
            return standard;

        return T.TryParse(text, CultureInfo.InvariantCulture, out var value)
            ? value
            : throw new FormatException($"The environment variable {variable} is \"{text}\", which cannot be read as {typeof(T).Name}.");
    }
}
