using System.Globalization;
using Game.Metagame.Connection;
using Game.Platform.Clock;
using Game.Platform.Device;
using Game.Platform.Dialogs;

namespace Game.Screens.Startup;

/// <summary>Why the game cannot go on just now. What it says follows the time.</summary>
public abstract class Notice
{
    public abstract string Heading { get; }
    public virtual string Title => "";
    public abstract string Message { get; }
    public abstract string Icon { get; }

    /// <summary>How long the player still has to wait; 0 when nobody knows.</summary>
    public virtual int MinutesLeft => 0;

    /// <summary>What the player can do; none when there is nothing.</summary>
    public virtual string? ButtonKey => null;

    /// <summary>Does what the button promises.</summary>
    /// <returns>Whether the notice has served its purpose.</returns>
    public virtual bool Press() => true;
}

/// <summary>The server wants a newer game.</summary>
/// <param name="link">Where that is; empty when nobody knows.</param>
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

/// <summary>The account is on its way to another server.</summary>
public sealed class MigrationNotice : Notice
{
    public override string Heading => Localize("maintenance_cur_title", BuildInfo.AppVersion);
    public override string Message => Localize("maintenance_cur_desc", BuildInfo.AppVersion);
    public override string Icon => "pack";
    public override string ButtonKey => "retry";
}

/// <summary>The server rests.</summary>
public sealed class MaintenanceNotice : Notice
{
    private const int Minute = 60;

    /// <summary>When the rest ends, in Unix seconds; 0 when the server has not said so.</summary>
    private readonly long _until;

    /// <summary>A text of its own for this occasion; may be empty, or unknown to this game.</summary>
    private readonly string _messageKey;

    /// <summary>Players may ask again before the end.</summary>
    private readonly bool _mayRetry;

    /// <param name="metadata">What the server says of its rest.</param>
    public MaintenanceNotice(IReadOnlyDictionary<string, string> metadata)
    {
        _ = long.TryParse(metadata.GetValueOrDefault("maintenanceUntilUnix"), CultureInfo.InvariantCulture, out _until);
        _ = bool.TryParse(metadata.GetValueOrDefault("maintenanceEnableRetry"), out _mayRetry);
        _messageKey = metadata.GetValueOrDefault("maintenanceMessageKey", "");
    }

    /// <summary>Nothing is being mended before the game opens, nor after its last test.</summary>
    public override string Heading => Localize(_messageKey is "pre-opening" or "closure" ? "notice" : "maintenance_break");

    public override string Message => _messageKey.Length > 0 && Localize(_messageKey, MinutesLeft) is var own && own != _messageKey ? own : Localize("maintenance_desc", MinutesLeft);

    public override string Icon => "clock";
    public override int MinutesLeft => (int)Math.Clamp((SecondsLeft + Minute - 1) / Minute, 0, int.MaxValue);
    public override string ButtonKey => CanRetry ? "retry" : "ok";

    private static long Now => Runtime.Current.Time.UtcNow.TotalSeconds();

    private long SecondsLeft => _until - Now;

    /// <summary>Once the time is over nobody has to start the game anew to find out.</summary>
    private bool CanRetry => _mayRetry || SecondsLeft < 1;

    public override bool Press() => CanRetry;
}

/// <summary>Another server answers than at the player's first visit.</summary>
public sealed class StrangerNotice(string host) : Notice
{
    public override string Heading => Localize("connection_failed");
    public override string Message => Localize("connection_other_server", host, KnownServers.DefaultFile);
    public override string Icon => "shield";
    public override string ButtonKey => "retry";
}

/// <summary>A link leads to a server to which the player has never been.</summary>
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
