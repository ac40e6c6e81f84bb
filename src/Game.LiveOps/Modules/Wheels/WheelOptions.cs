namespace Game.LiveOps.Modules;

/// <param name="ApiToken">The player's access token for the wheel service.</param>
/// <param name="ApiUrl">The address of the wheel service.</param>
public sealed record WheelOptions(ILiveopsWheelController WheelController, string ApiToken, string ApiUrl)
{
    /// <summary>Replaces the wheel service, for example in samples; null to use the real one.</summary>
    public IWheelApi? Api { get; init; }
}
