using Backend.Storage;
using Game.Account.Configuration;
using Game.Match.Hosting;

namespace Thicket;

/// <summary>
/// Tells problems that the operator or player can solve, such as a broken file, a wrong setting or a full disk, from bugs, which need a stack trace.
/// </summary>
internal static class EndReason
{
    /// <summary>The exit code that tells a service manager not to restart the program.</summary>
    public const int NeedsOperator = 3;

    /// <summary>Returns the message for an exception that ends the program. None for a bug.</summary>
    /// <remarks>Call it in the filter of a catch, because the ambient runtime still exists then.</remarks>
    public static string? Of(Exception exception) => exception switch
    {
        SettingException or EditedJsonException or DatabaseException or PlatformNotSupportedException
            or IOException or InvalidDataException or UnauthorizedAccessException => exception.Message,
        _ => LacksContent ? "Nothing goes on until this is mended." : null,
    };

    /// <summary>The exit code for an exception that ends the program.</summary>
    public static int CodeOf(Exception exception) => exception is DatabaseException { IsLasting: true } ? NeedsOperator : 1;

    /// <summary>
    /// Whether a content file is broken. Code that needs the file then fails in unpredictable ways, which are no bugs of their own.
    /// </summary>
    public static bool LacksContent => Runtime.Ambient?.Find<AssetDatabase>() is { HasMistakes: true };
}
