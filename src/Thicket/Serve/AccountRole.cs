/*
 * Starts the account host, joins the cluster and then blocks the calling thread on one event,
 * which SIGINT, SIGTERM or Refuse sets. After the wait, an empty refusal means a normal end with
 * 0, and any other text is logged and ends in NeedsOperator. A taken port or a SettingException
 * returns 1 before the wait.
 */
using System.Runtime.InteropServices;
using Game.Match.Hosting;
using Log = Engine.Log;

namespace Thicket.Serve;

/// <summary>Runs the account server of a cluster, whose match servers host all matches.</summary>
internal static class AccountRole
{
    public static int Run(RoleOptions options)
    {
        var refusal = "";
        using var program = new MatchProgram(isHeadless: true, options);
        program.Runtime.Set(Serilog.Log.Logger = ServerOutput.CreateLogger());
        using var ending = new ManualResetEventSlim();
        using var interrupt = PosixSignalRegistration.Create(PosixSignal.SIGINT, End);
        using var terminate = PosixSignalRegistration.Create(PosixSignal.SIGTERM, End);
        using var accounts = new AccountHost(options, isPublic: true);
        try
        {
            if (!accounts.Listen())
            {
                Log.Error(AccountHost.PortTaken);
                return 1;
            }

            accounts.JoinCluster(Refuse);
        }
        catch (SettingException exception)
        {
            ServerLog.LogError("Failed to initialize quenza server! {reason}", exception.Message);
            return 1;
        }

        SpareMemory.Release();
        // Returns at once if a signal or refusal came during the start, since the event stays set.
        ending.Wait();
        if (refusal.Length == 0)
            return 0;

        ServerLog.LogError("This program may not keep accounts: {reason}", refusal);
        return EndReason.NeedsOperator;

        void Refuse(string reason)
        {
            // Stored before the event is set, so that the woken thread sees it.
            refusal = reason;
            ending.Set();
        }

        void End(PosixSignalContext context)
        {
            // Keeps the runtime from ending the process itself, which would skip the disposals in
            // Run.
            context.Cancel = true;
            ending.Set();
        }
    }
}
