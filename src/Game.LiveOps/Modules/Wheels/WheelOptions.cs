namespace Game.LiveOps.Modules;

/// <param name="ApiToken">What the wheel service knows the player by.</param>
/// <param name="ApiUrl">Where that service is.</param>
public sealed record WheelOptions(ILiveopsWheelController WheelController, string ApiToken, string ApiUrl)
{
    /// <summary>Stands in for the service, as in samples.</summary>
    public IWheelApi? Api { get; init; }
}
