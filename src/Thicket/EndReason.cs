using Backend.Storage;
using Game.Account.Configuration;
using Game.Match.Hosting;

namespace Thicket;

/// <summary>Tells what whoever has started the program can mend, such as a broken file, a wrong setting or a full disk, from a bug, which needs its stack trace.</summary>
internal static class EndReason
{
    /// <summary>The exit code by which a service manager knows that it should not start the program again.</summary>
    public const int NeedsOperator = 3;

    /// <summary>What to say of an exception that ends the program; none for a bug.</summary>
    /// <remarks>Belongs into the filter of a catch, because the runtime still stands then.</remarks>
    public static string? Of(Exception exception) => exception switch
    {
        SettingException or EditedJsonException or DatabaseException or PlatformNotSupportedException
            or IOException or InvalidDataException or UnauthorizedAccessException => exception.Message,
        _ => LacksContent ? "Nothing goes on until this is mended." : null,
    };

    /// <summary>The exit code for an exception that ends the program.</summary>
    public static int CodeOf(Exception exception) => exception is DatabaseException { IsLasting: true } ? NeedsOperator : 1;

    /// <summary>Whatever needs a broken file finds nothing in its place, and fails in its own way.</summary>
    public static bool LacksContent => Runtime.Ambient?.Find<AssetDatabase>() is { HasMistakes: true };
}
