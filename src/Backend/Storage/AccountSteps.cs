using Game.Account;

namespace Backend.Storage;

/// <summary>Migrations: bring accounts of earlier versions up to date when they are next opened.</summary>
/// <remarks>Fields that are new in a message need no step: they begin empty.</remarks>
internal static class AccountSteps
{
    /// <summary>Step n migrates version n - 1 to version n. Only add steps, at the end.</summary>
    public static readonly IReadOnlyList<Action<PlayerAccount>> All = [];
}
