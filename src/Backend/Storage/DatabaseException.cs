namespace Backend.Storage;

/// <summary>The server's file cannot be used.</summary>
public sealed class DatabaseException(string message, Exception? cause = null) : Exception(message, cause)
{
    /// <summary>Every further start fails in the same way, until an operator has mended the file.</summary>
    public bool IsLasting { get; init; }
}
