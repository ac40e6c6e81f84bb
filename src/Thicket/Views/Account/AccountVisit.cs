using Game.Metagame;
using Game.Screens.Navigation;
using Thicket.Play;
using Thicket.Serve;

namespace Thicket.Views;

/// <summary>Logs in to the server that this program has for itself, and shows the player's account.</summary>
[View]
internal sealed class AccountVisit : IView
{
    /// <summary>The one view that shows what the player has, and not a sample.</summary>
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
