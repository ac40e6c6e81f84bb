/*
 * Opens the main menu with a daily wheel, fed by sample data. Show reads the plan from the bundle,
 * keeps one wheel of the requested kind, and registers a local wheel service and a prepared spin
 * answer before the menu opens. Play then runs on without being awaited: it loads the wheels,
 * shows the one with the given id and, if a slice was named, clicks the spin button.
 */
using System.Globalization;
using System.Text;
using Backend.SpinWheels;
using Engine.Ui;
using Game.Account.SpinWheels;
using Game.LiveOps.Modules;
using Game.Screens.Home;
using Game.Screens.LiveOps;
using Game.Screens.Navigation;
using Game.Screens.SpinWheels;
using Google.Protobuf;
using Protos;

namespace Thicket.Views;

/// <summary>
/// Shows the daily wheels: "SpinWheel.Free" and "SpinWheel.Premium" before they turn, and "SpinWheel.Free.3" stopped at that slice.
/// </summary>
[View]
internal sealed partial class SpinWheelSheet : IView
{
    [Dependency] private static partial AssetDatabase Assets { get; }
    [Dependency] private static partial LiveOpsModulesProvider Modules { get; }

    public static bool Show(string name)
    {
        if (name.Split('.') is not ["SpinWheel", var kind, .. var rest] || !Enum.TryParse<WheelType>(kind, ignoreCase: true, out var type))
            return false;

        var plan = JsonParser.Default.Parse<SpinWheelsPlan>(Encoding.UTF8.GetString(Assets.Main.ReadFile("web/spin-wheels.json")!));
        var wheels = plan.Groups[0].Wheels;
        var wheel = wheels.Wheels.First(wheel => wheel.Type == type);
        wheel.Tickets.Add("ticket");
        // The wheel was picked before the list is cleared, so it can go back as the only one.
        wheels.Wheels.Clear();
        wheels.Wheels.Add(wheel);

        var account = SampleScreens.LogIn();
        Runtime.Current.Set<IWheelApi>(new Service(wheels));
        // Slices count from 1 in the name, so "3" gives index 2. Without a slice, -1 tells Play to
        // leave the wheel still.
        var index = rest is [var slice] ? int.Parse(slice, CultureInfo.InvariantCulture) - 1 : -1;
        Runtime.Current.Get<SampleServer>().Answer("metagame.liveOpsSpinWheel.spinWheel", _ => new LiveopsSpinWheelAnswer { DrawnIndex = index, Reward = SpinWheelRules.ToReward(wheel.Wedges[index].Reward) });
        SampleScreens.Open<MainMenuController>();
        account.Wallet.EarnGold(1250);
        Play(wheels.Id, isTurning: index >= 0).Forget();
        return true;
    }

    private static async Task Play(string id, bool isTurning)
    {
        await Modules.GetSpinWheelModule()!.GetWheels();
        Modules.GetSpinWheelModule()!.ShowPassiveWheel(id).Forget();
        if (!isTurning)
            return;

        // ShowPassiveWheel is not awaited, so the view gets a frame to appear before it is
        // searched for the button.
        await GameTask.NextFrame();
        Runtime.Current.Scenes.FindFirst<LiveOpsSpinWheelView>()!.GetComponentsInChildren<Button>().First(static button => button.Name == "spin").Click();
    }

    private sealed class Service(GroupedWheelResponse wheels) : IWheelApi
    {
        public Task<(GroupedWheelsResponse? Wheels, Error? Error)> GetGroupedWheels(string traceId) => Task.FromResult<(GroupedWheelsResponse?, Error?)>((new GroupedWheelsResponse { GroupedWheels = { wheels } }, null));
    }
}
