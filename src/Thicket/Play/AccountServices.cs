using Game.Account.Configuration;
using Game.Metagame.Connection;
using Game.Metagame.Players;
using Game.Platform.Dialogs;
using Game.Screens.Navigation;
using Thicket.Serve;

namespace Thicket.Play;

/// <summary>Tells a player's program where his account is.</summary>
internal static class AccountServices
{
    private const string AuthorityFile = "ca.crt";

    /// <summary>The account is on a server in this program.</summary>
    public static void Use(AccountHost accounts)
    {
        var runtime = Runtime.Current;
        runtime.Set(new EnvironmentData { MetagameUrl = "local", IsInThisProgram = true, WebUrl = accounts.WebUrl });
        runtime.Set<IMetagameDialer>(accounts);
        runtime.Set<IMetagameConfigClient>(new AccountConfigClient(accounts));
        WarnOfLoss(accounts).Forget();
    }

    /// <summary>The account is on another machine; the player has one for each, whatever its address.</summary>
    /// <param name="isInvited">A link names the machine, and not the player himself.</param>
    public static void Use(string host, bool isInvited = false)
    {
        var runtime = Runtime.Current;
        var (environment, trust) = (new EnvironmentData { MetagameUrl = host, WebUrl = EnvironmentData.WebUrlOf(host), ChatServerHost = host }, FindTrust());
        runtime.Set(environment);
        runtime.Set(trust);

        // An authority vouches for names, which stay.
        if (trust is KnownServers known)
        {
            known.IsWary = isInvited;
            runtime.Set(new AccountNames(known));
        }

        runtime.Set<IMetagameDialer>(new TlsDialer(trust));
        runtime.Set<IMetagameConfigClient>(new MetagameConfigClient(environment.ConfigUrl));
    }

    /// <summary>Whoever runs servers with an authority of his own gives his players its certificate, as "ca.crt" beside the settings.</summary>
    private static IServerTrust FindTrust()
    {
        var authority = Path.Combine(Runtime.Current.Options.PersistentFolder, AuthorityFile);
        return File.Exists(authority) ? new TrustedAuthority(authority) : new KnownServers(KnownServers.DefaultFile);
    }

    /// <summary>Whoever finds himself without anything has to know where it is, and whether he plays for nothing.</summary>
    private static async Task WarnOfLoss(AccountHost accounts)
    {
        var (forgets, damaged) = (await accounts.Forgets(), await accounts.FindDamaged());
        if (!forgets && damaged == null)
            return;

        await GameTask.Until(static () => Runtime.Current.Find<Menus>()?.IsAtHome == true);
        NativePopups.ShowMessage(Localize("notice"), forgets ? Localize("accounts_not_kept") : Localize("accounts_damaged", LetBreak(damaged!)), Localize("ok"));

        // Else the whole message would shrink until the longest path fits a line.
        static string LetBreak(string path) => path.Replace($"{Path.DirectorySeparatorChar}", $"{Path.DirectorySeparatorChar}\u200b", StringComparison.Ordinal);
    }
}
