using Game.Account.Configuration;
using Game.Account.Connection;
using Game.Metagame.Connection;
using Game.Platform.Dialogs;
using Game.Platform.Texts;
using Game.Screens.Navigation;

namespace Thicket.Roles;

/// <summary>Tells a player's program where his account is.</summary>
internal static class AccountServices
{
    /// <summary>The account is on a server in this program.</summary>
    public static void Use(AccountHost accounts)
    {
        var runtime = Runtime.Current;
        runtime.Set(new EnvironmentData { MetagameUrl = "local" });
        runtime.Set<IMetagameDialer>(accounts);
        runtime.Set<IMetagameConfigClient>(new AccountConfigClient(accounts));
        WarnOfLoss(accounts).Forget();
    }

    /// <summary>The account is on another machine; the player has one for each.</summary>
    public static void Use(string host)
    {
        var runtime = Runtime.Current;
        Directory.CreateDirectory(runtime.Options.PersistentFolder);
        var configs = $"http://{(host.Contains(':') ? $"[{host}]" : host)}:{ConnectionSockets.Port}/config/";
        runtime.Set(new EnvironmentData { MetagameUrl = host, ConfigUrl = configs, ChatServerHost = host, ChatHistoryServerHost = $"https://{host}" });
        runtime.Set<IMetagameDialer>(new TlsDialer(new KnownServers(KnownServers.DefaultFile)));
        runtime.Set<IMetagameConfigClient>(new MetagameConfigClient(configs));
    }

    /// <summary>Whoever finds himself without anything has to know where it is, and whether he plays for nothing.</summary>
    private static async Task WarnOfLoss(AccountHost accounts)
    {
        var (forgets, damaged) = (await accounts.Forgets(), await accounts.FindDamaged());
        if (!forgets && damaged == null)
            return;

        await GameTask.Until(static () => Runtime.Current.Find<Menus>()?.IsAtHome == true);
        NativePopups.ShowMessage(Say("notice"), forgets ? Say("accounts_not_kept") : Say("accounts_damaged", LetBreak(damaged!)), Say("ok"));

        // Else the whole message would shrink until the longest path fits a line.
        static string LetBreak(string path) => path.Replace($"{Path.DirectorySeparatorChar}", $"{Path.DirectorySeparatorChar}\u200b", StringComparison.Ordinal);

        static string Say(string key, params object?[] tokens) => LocalizationManager.GetLocalizedString(key, tokens);
    }
}
