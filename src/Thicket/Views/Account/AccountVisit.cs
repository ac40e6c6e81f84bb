using Game.Metagame;
using Game.Screens.Navigation;
using Thicket.Play;
using Thicket.Serve;

namespace Thicket.Views;

/// <summary>Logs in to the account server of this program, and shows the player's account.</summary>
[View]
internal sealed class AccountVisit : IView
{
    /// <summary>Whether the name means this view, the only one that shows the player's real data instead of a sample.</summary>
    public static bool IsMeant(string name) => name.Equals("Account", StringComparison.OrdinalIgnoreCase);

    public static bool Show(string name)
    {
        if (!IsMeant(name))
            return false;

        var runtime = Runtime.Current;
        var accounts = new AccountHost(RoleOptions.Read([], hasHost: false)!);
        AccountServices.Use(accounts);
        var login = new AccountPlayer().Login();
        while (!login.IsCompleted)
            runtime.Frame(0);

        login.GetAwaiter().GetResult();
        SampleScreens.Open<AccountController>(runtime.Get<MetagameCacheCollection>().Account);
        return true;
    }
}
