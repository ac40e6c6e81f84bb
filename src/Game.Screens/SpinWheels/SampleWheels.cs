using Game.Account.Routes;
using Game.LiveOps.Modules;
using Game.Metagame.SpinWheels;
using Protos;

namespace Game.Screens.SpinWheels;

/// <summary>The module of a wheel that is opened as a sample. Its spins go to the <see cref="Navigation.SampleServer"/>.</summary>
internal sealed partial class SampleWheels : IWheelModule
{
    [Dependency] private partial MetagameSpinWheelClient Client { get; }

    public IReadOnlyList<GroupedWheelMetadata>? PassiveWheels => null;

    public Task<Error?> GetWheels() => Task.FromResult<Error?>(null);

    public Task ShowPassiveWheel(string groupedWheelId, Action<string>? onError) => Task.CompletedTask;

    public async Task Spin(string wheelId)
    {
        try
        {
            await Client.Spin(new LiveopsSpinWheelArgs { TicketID = "sample" });
        }
        catch (RequestException refusal)
        {
            throw new WheelSpinException(WheelSpinErrorType.Other, refusal.Message);
        }
    }
}
