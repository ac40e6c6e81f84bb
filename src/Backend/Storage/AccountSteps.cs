using Game.Account;

namespace Backend.Storage;

/// <summary>Brings accounts of earlier versions up to date when they are next opened.</summary>
/// <remarks>Fields that are new in a message need no step: they begin empty.</remarks>
internal static class AccountSteps
{
    /// <summary>The n-th makes version n + 1 out of version n. Steps are only ever added.</summary>
    private static readonly Action<PlayerAccount>[] All = [];

    public static int Count => All.Length;

    public static void Take(PlayerAccount account, int version)
    {
        foreach (var step in All.AsSpan(version))
            step(account);
    }
}
