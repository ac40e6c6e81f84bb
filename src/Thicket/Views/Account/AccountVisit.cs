using Game.Metagame;
using Game.Screens.Navigation;
using Thicket.Roles;

namespace Thicket.Views;

/// <summary>Logs in to the server that this program has for itself, and shows the player's account.</summary>
[View]
internal sealed class AccountVisit : IView
{
    public static bool Show(string name)
    {
        if (!name.Equals("Account", StringComparison.OrdinalIgnoreCase))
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
