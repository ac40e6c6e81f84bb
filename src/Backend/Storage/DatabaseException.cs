namespace Backend.Storage;

/// <summary>Thrown when the server's database file cannot be used.</summary>
public sealed class DatabaseException(string message, Exception? cause = null) : Exception(message, cause)
{
    /// <summary>True if each further start would fail in the same way, until an operator has repaired the file.</summary>
    public bool IsLasting { get; init; }
}
