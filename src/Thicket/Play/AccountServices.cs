using Game.Account.Configuration;
using Game.Metagame.Connection;
using Game.Metagame.Players;
using Game.Platform.Dialogs;
using Game.Screens.Navigation;
using Thicket.Serve;

namespace Thicket.Play;

/// <summary>Connects a player's program with the server of the account.</summary>
internal static class AccountServices
{
    private const string AuthorityFile = "ca.crt";

    /// <summary>Uses the account server inside this program.</summary>
    public static void Use(AccountHost accounts)
    {
        var runtime = Runtime.Current;
        runtime.Set(new EnvironmentData { MetagameUrl = "local", IsInThisProgram = true, WebUrl = accounts.WebUrl });
        runtime.Set<IMetagameDialer>(accounts);
        runtime.Set<IMetagameConfigClient>(new AccountConfigClient(accounts));
        WarnOfLoss(accounts).Forget();
    }

    /// <summary>Uses the account server of another machine. The player has an account for each server, whatever its address.</summary>
    /// <param name="isInvited">Whether the address comes from a link, and was not typed by the player.</param>
    public static void Use(string host, bool isInvited = false)
    {
        var runtime = Runtime.Current;
        var (environment, trust) = (new EnvironmentData { MetagameUrl = host, WebUrl = EnvironmentData.WebUrlOf(host), ChatServerHost = host }, FindTrust());
        runtime.Set(environment);
        runtime.Set(trust);

        // A certificate authority vouches for the name of the server. Without one, the game remembers each server's certificate.
        if (trust is KnownServers known)
        {
            known.IsWary = isInvited;
            runtime.Set(new AccountNames(known));
        }

        runtime.Set<IMetagameDialer>(new TlsDialer(trust));
        runtime.Set<IMetagameConfigClient>(new MetagameConfigClient(environment.ConfigUrl));
        WarnOfLoss().Forget();
    }

    /// <summary>Operators with a certificate authority of their own give players its certificate, as "ca.crt" beside the settings.</summary>
    private static IServerTrust FindTrust()
    {
        var authority = Path.Combine(Runtime.Current.Options.PersistentFolder, AuthorityFile);
        return File.Exists(authority) ? new TrustedAuthority(authority) : new KnownServers(KnownServers.DefaultFile);
    }

    /// <summary>Tells a player whose accounts file was damaged where the file is, or warns a player whose progress cannot be stored.</summary>
    /// <param name="accounts">Null if another machine has the accounts.</param>
    private static async Task WarnOfLoss(AccountHost? accounts = null)
    {
        var forgets = (accounts != null && await accounts.Forgets()) || Player.IsLockedOut;
        var damaged = accounts == null ? null : await accounts.FindDamaged();
        if (!forgets && damaged == null)
            return;

        await GameTask.Until(static () => Runtime.Current.Find<Menus>()?.IsAtHome == true);
        NativePopups.ShowMessage(Localize("notice"), forgets ? Localize("accounts_not_kept") : Localize("accounts_damaged", LetBreak(damaged!)), Localize("ok"));

        // Allows line breaks in the path. Otherwise the whole message would shrink until the path fits a line.
        static string LetBreak(string path) => path.Replace($"{Path.DirectorySeparatorChar}", $"{Path.DirectorySeparatorChar}\u200b", StringComparison.Ordinal);
    }
}
