namespace Game.LiveOps.Modules;

/// <summary>The player's prize wheels from the live-ops service.</summary>
public interface IWheelModule
{
    /// <summary>The wheels that the player opens from a menu; null until they are loaded. Bindings update when they change.</summary>
    IReadOnlyList<GroupedWheelMetadata>? PassiveWheels { get; }

    /// <summary>Loads all wheels again.</summary>
    /// <returns>Null after success. After a failure, the previous wheels are kept.</returns>
    Task<Error?> GetWheels();

    /// <summary>Shows the free wheel of a group, followed by its premium wheel.</summary>
    /// <param name="onError">Called with an error message. The wheel may be visible nevertheless.</param>
    /// <returns>Completes when the player has closed the last wheel.</returns>
    Task ShowPassiveWheel(string groupedWheelId, Action<string>? onError = null);

    /// <summary>Spins the visible wheel.</summary>
    /// <exception cref="WheelSpinException">The wheel cannot be spun.</exception>
    Task Spin(string wheelId);
}

/// <summary>The game's part of the wheels: their screen, and the requests to the metagame server.</summary>
public interface ILiveopsWheelController
{
    /// <param name="onError">To be called with an error message.</param>
    /// <returns>Completes when the player closes the wheel.</returns>
    Task ShowWheel(WheelMetadata wheel, Action<string> onError);

    /// <summary>Spends a ticket on a spin.</summary>
    /// <returns>The wheels after the spin; null if the server has not sent them.</returns>
    /// <exception cref="WheelSpinException">The server refused.</exception>
    Task<GroupedWheelMetadata?> RequestMetagameToSpin(string groupedWheelId, string wheelId, string ticket, string traceId);
}

public enum WheelSpinErrorType
{
    InvalidWheelId,
    Other,
    NoTicketAvailable,
    InvalidTicket,
    NoVisibleWheel,
}

/// <summary>The reason why a wheel cannot be spun.</summary>
public sealed class WheelSpinException(WheelSpinErrorType errorType, string message) : Exception(message)
{
    public WheelSpinErrorType ErrorType => errorType;

    public string GetErrorTypeString() => errorType switch
    {
        WheelSpinErrorType.InvalidWheelId => "invalid_id",
        WheelSpinErrorType.NoTicketAvailable => "no_ticket_available",
        WheelSpinErrorType.InvalidTicket => "invalid_ticket",
        WheelSpinErrorType.NoVisibleWheel => "no_visible_wheel",
        _ => "error",
    };
}
