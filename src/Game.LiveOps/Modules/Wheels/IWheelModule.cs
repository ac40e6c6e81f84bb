namespace Game.LiveOps.Modules;

/// <summary>The wheels of prizes that the live-ops team has for the player.</summary>
public interface IWheelModule
{
    /// <summary>Those that the player opens himself; none before the first have come. Bindings follow.</summary>
    IReadOnlyList<GroupedWheelMetadata>? PassiveWheels { get; }

    /// <summary>Fetches all wheels anew.</summary>
    /// <returns>None when that has worked; otherwise the wheels are those of before.</returns>
    Task<Error?> GetWheels();

    /// <summary>Shows a free wheel and then the premium one that follows it.</summary>
    /// <param name="onError">Hears what went wrong, while the wheel may still be there.</param>
    /// <returns>Ends when the player has left the last one.</returns>
    Task ShowPassiveWheel(string groupedWheelId, Action<string>? onError = null);

    /// <summary>Turns the wheel that the player sees.</summary>
    /// <exception cref="WheelSpinException">It does not turn.</exception>
    Task Spin(string wheelId);
}

/// <summary>The game's side of the wheels: their screen, and the server that turns them.</summary>
public interface ILiveopsWheelController
{
    /// <param name="onError">Is to hear what went wrong.</param>
    /// <returns>Ends when the player leaves the wheel.</returns>
    Task ShowWheel(WheelMetadata wheel, Action<string> onError);

    /// <summary>Spends a ticket on a spin.</summary>
    /// <returns>The wheels as they are now; none if the server does not say so.</returns>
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

/// <summary>Why a wheel does not turn.</summary>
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
