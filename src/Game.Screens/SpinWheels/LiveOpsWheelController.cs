/*
 * Links the wheel module to the screen and the server. ShowWheel opens a screen and remembers it,
 * and RequestMetagameToSpin sends the spin and hands the drawn prize to that remembered screen.
 * Request errors leave as WheelSpinException, the type that the screen's spin catches.
 */
using System.Globalization;
using Game.Account.Routes;
using Game.LiveOps.Modules;
using Game.Metagame.SpinWheels;
using Game.Screens.Navigation;
using Protos;

namespace Game.Screens.SpinWheels;

/// <summary>Opens prize wheels, and sends their spins to the server.</summary>
internal sealed partial class LiveOpsWheelController : ILiveopsWheelController
{
    [Dependency] private static partial Screens Screens { get; }
    [Dependency] private static partial Menus Menus { get; }
    [Dependency] private static partial MetagameSpinWheelClient Client { get; }

    /// <summary>
    /// Set while a screen is being opened. Before the first one it is null, and a spin would still
    /// reach the server but show no prize.
    /// </summary>
    private LiveOpsSpinWheelViewController? _screen;

    /// <summary>Opens a wheel, but only at home: a premium wheel must not open during a match.</summary>
    public Task ShowWheel(WheelMetadata wheel, Action<string> onError) => !Menus.IsAtHome ? Task.CompletedTask : Screens.Open<LiveOpsSpinWheelViewController>(wheel, setup: screen =>
    {
        _screen = screen;
        screen.Failed += onError;
    });

    public async Task<GroupedWheelMetadata?> RequestMetagameToSpin(string groupedWheelId, string wheelId, string ticket, string traceId)
    {
        // The server's arguments take numbers: "12" passes as 12, while "" or "a7" throws before
        // anything is sent.
        if (!long.TryParse(groupedWheelId, CultureInfo.InvariantCulture, out var group) || !long.TryParse(wheelId, CultureInfo.InvariantCulture, out var wheel))
            throw new WheelSpinException(WheelSpinErrorType.InvalidWheelId, $"\"{groupedWheelId}\" or \"{wheelId}\" is no number");

        try
        {
            var (answer, prize) = await Client.Spin(new LiveopsSpinWheelArgs { GroupedWheelID = group, WheelID = wheel, TicketID = ticket, TraceID = traceId });
            // Must happen before this method returns, because the screen turns its wheel only if
            // Prize is set.
            _screen?.SetRewardAndIndex(prize, answer.DrawnIndex, answer.DrawnWedge);
            return answer.GroupedWheels == null ? null : new GroupedWheelMetadata(answer.GroupedWheels);
        }
        catch (RequestException failure)
        {
            throw new WheelSpinException(WheelSpinErrorType.Other, failure.Message);
        }
    }
}
