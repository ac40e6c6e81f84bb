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
        UnauthorizedAccessException => $"{exception.Message} This program runs for {Environment.UserName}, to whom the file and its folder have to belong.",
        SettingException or EditedJsonException or DatabaseException or PlatformNotSupportedException or IOException or InvalidDataException => exception.Message,
        _ => LacksContent ? "Nothing goes on until this is mended." : null,
    };

    /// <summary>
    /// The exit code for an exception that ends the program. A full disk or an unreachable machine may be over at the next start. Damaged or closed
    /// files, broken content and wrong settings stay as they are until the operator mends them.
    /// </summary>
    public static int CodeOf(Exception exception) => exception is IOException or DatabaseException { IsLasting: false } ? 1 : NeedsOperator;

    /// <summary>
    /// Whether a content file is broken. Code that needs the file then fails in unpredictable ways, which are no bugs of their own.
    /// </summary>
    public static bool LacksContent => Runtime.Ambient?.Find<AssetDatabase>() is { HasMistakes: true };
}
