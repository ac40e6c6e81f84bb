using System.Globalization;
using Game.Metagame.Connection;
using Game.Platform.Clock;
using Game.Platform.Device;
using Game.Platform.Dialogs;

namespace Game.Screens.Startup;

/// <summary>A reason why the game cannot go on. Its texts may change with time.</summary>
public abstract class Notice
{
    public abstract string Heading { get; }
    public virtual string Title => "";
    public abstract string Message { get; }
    public abstract string Icon { get; }

    /// <summary>The minutes that the player still has to wait; 0 if that is unknown.</summary>
    public virtual int MinutesLeft => 0;

    /// <summary>Key of the button's label; null if there is no button.</summary>
    public virtual string? ButtonKey => null;

    /// <summary>Runs when the player presses the button.</summary>
    /// <returns>Whether the notice closes.</returns>
    public virtual bool Press() => true;
}

/// <summary>The server needs a newer version of the game.</summary>
/// <param name="link">Address of the new version; empty if it is unknown.</param>
public sealed class UpdateNotice(string link) : Notice
{
    public override string Heading => Localize("update");
    public override string Title => Localize("update_is_available");
    public override string Message => Localize("update_desc_other");
    public override string Icon => "star";
    public override string? ButtonKey => link.Length > 0 ? "update" : null;

    public override bool Press()
    {
        NativePopups.ShowPage(link);
        return false;
    }
}

/// <summary>The account is being moved to another server.</summary>
public sealed class MigrationNotice : Notice
{
    public override string Heading => Localize("maintenance_cur_title", BuildInfo.AppVersion);
    public override string Message => Localize("maintenance_cur_desc", BuildInfo.AppVersion);
    public override string Icon => "pack";
    public override string ButtonKey => "retry";
}

/// <summary>The server is down for maintenance.</summary>
public sealed class MaintenanceNotice : Notice
{
    private const int Minute = 60;

    /// <summary>The end of the maintenance, in Unix seconds; 0 if the server has not told it.</summary>
    private readonly long _until;

    /// <summary>Key of a special text for this maintenance. It may be empty, or unknown to this version.</summary>
    private readonly string _messageKey;

    /// <summary>Whether players may retry before the end.</summary>
    private readonly bool _mayRetry;

    /// <param name="metadata">The server's data about the maintenance.</param>
    public MaintenanceNotice(IReadOnlyDictionary<string, string> metadata)
    {
        _ = long.TryParse(metadata.GetValueOrDefault("maintenanceUntilUnix"), CultureInfo.InvariantCulture, out _until);
        _ = bool.TryParse(metadata.GetValueOrDefault("maintenanceEnableRetry"), out _mayRetry);
        _messageKey = metadata.GetValueOrDefault("maintenanceMessageKey", "");
    }

    /// <summary>Before the opening and after the end of a test phase, nothing is being repaired, so that the heading is neutral.</summary>
    public override string Heading => Localize(_messageKey is "pre-opening" or "closure" ? "notice" : "maintenance_break");

    public override string Message => _messageKey.Length > 0 && Localize(_messageKey, MinutesLeft) is var own && own != _messageKey ? own : Localize("maintenance_desc", MinutesLeft);

    public override string Icon => "clock";
    public override int MinutesLeft => (int)Math.Clamp((SecondsLeft + Minute - 1) / Minute, 0, int.MaxValue);
    public override string ButtonKey => CanRetry ? "retry" : "ok";

    private static long Now => Runtime.Current.Time.UtcNow.TotalSeconds();

    private long SecondsLeft => _until - Now;

    /// <summary>Whether the button works: once the announced time is over, or earlier if the server allows it.</summary>
    private bool CanRetry => _mayRetry || SecondsLeft < 1;

    public override bool Press() => CanRetry;
}

/// <summary>The server's identity differs from that of the player's earlier connections.</summary>
public sealed class StrangerNotice(string host) : Notice
{
    public override string Heading => Localize("connection_failed");
    public override string Message => Localize("connection_other_server", host, KnownServers.DefaultFile);
    public override string Icon => "shield";
    public override string ButtonKey => "retry";
}

/// <summary>The player has followed a link to a server for the first time, and is asked whether to trust it.</summary>
public sealed class NewServerNotice(string host, KnownServers servers) : Notice
{
    public override string Heading => Localize("notice");
    public override string Message => Localize("connection_new_server", host);
    public override string Icon => "shield";
    public override string ButtonKey => "connection_go_there";

    public override bool Press()
    {
        servers.IsWary = false;
        return true;
    }
}
