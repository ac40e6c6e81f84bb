/*
 * Turns an operator's command line into one request to the account server on this machine and
 * prints the result. Run first has Read parse the words into a ModerationArgs. Words that do not
 * parse go to Complain, which explains the mistake without contacting a server. Otherwise Carry
 * connects with the secrets in the persistent folder, resolves the player and sends the request.
 * The exit code is 0 on success, and 1 if the folder holds no secrets or the server refuses.
 */
using System.Globalization;
using System.Text.RegularExpressions;
using Backend.Bans;
using Backend.Hosting;
using Game.Account.Bans;
using Game.Account.Players;
using Game.Account.Routes;
using Protos;

namespace Thicket.Serve;

/// <summary>The operator's commands to ban, mute or warn a player of the server on this machine, or to change a player's role.</summary>
internal static partial class Moderation
{
    private const int HoursPerDay = 24;
    private const int Hour = 60 * 60;
    private const string ForGood = "forever";
    /// <summary>
    /// Matched before the known roles; it leaves Detail unset, which is how a role is taken away.
    /// </summary>
    private const string NoRole = "none";
    private const string Cheating = "cheating";

    /// <param name="what">"ban", "mute", "warn" or "role".</param>
    /// <param name="words">The player, and the duration or role.</param>
    public static int Run(string what, string[] words)
    {
        if (Read(what, words) is not { } args)
            return Complain(what, words);

        var folder = new RuntimeOptions().PersistentFolder;
        if (!ServerSecrets.AreIn(folder))
        {
            Console.Error.WriteLine($"No server has kept its accounts in {folder}. Its own user has to say this, as with: sudo -Hu USER ./play server {what} {string.Join(' ', words)}");
            return 1;
        }

        try
        {
            // Blocks until the request is done. Only a RequestException becomes a plain message;
            // other exceptions leave this method.
            Console.WriteLine(Carry(what, args, folder).GetAwaiter().GetResult());
            return 0;
        }
        catch (RequestException refusal)
        {
            Console.Error.WriteLine(refusal.Message);
            return 1;
        }
    }

    /// <summary>Reads the words behind a command. Returns none if they are invalid.</summary>
    internal static ModerationArgs? Read(string what, string[] words) => (what, words) switch
    {
        ("ban", [var player, var time]) => ReadTime(player, time),
        ("ban", [var player, var time, Cheating]) when ReadTime(player, time) is { } args => With(args, Cheating),
        ("mute", [var player, var time]) => ReadTime(player, time),
        ("warn", [var player]) => With(new ModerationArgs { Player = player }, NoticeKinds.CodeOfConduct),
        ("warn", [var player, var kind]) when NoticeKinds.All.Contains(kind) => With(new ModerationArgs { Player = player }, kind),
        ("role", [var player, NoRole]) => new ModerationArgs { Player = player },
        ("role", [var player, var role]) when PlayerRoleNames.All.Contains(role) => With(new ModerationArgs { Player = player }, role),
        _ => null,
    };

    private static int Complain(string what, string[] words)
    {
        if (words.Length < 2)
            return Usage.Explain($"server {what}");

        // A valid time means that the words after it are at fault, as in "ban Otter 3d rude". With
        // "3x" instead, the general hint about durations follows.
        if (what is "ban" or "mute" && words.Length > 2 && ReadTime(words[0], words[1]) != null)
        {
            Console.Error.WriteLine($"\"{string.Join(' ', words.Skip(2))}\" makes no sense behind a time: {(what == "ban" ? $"the only reason that players can be told is {Cheating}, and a ban needs none." : "a mute needs no reason.")}");
            return 2;
        }

        var hint = what switch
        {
            "warn" => $": there are only {string.Join(", ", NoticeKinds.All)}.",
            "role" => $": there are only {string.Join(", ", PlayerRoleNames.All)} and {NoRole}.",
            _ => $": write for how long, such as 12h, 3d, 1d12h or {ForGood}; 0 ends it.",
        };
        Console.Error.WriteLine($"\"{string.Join(' ', words.Skip(1))}\" makes no sense behind a player{hint} Names with spaces need quotes.");
        return 2;
    }

    /// <summary>
    /// Changes the given object and returns it, so that an arm of a switch expression can set the
    /// detail: a ban's reason, a warning's kind or a role.
    /// </summary>
    private static ModerationArgs With(ModerationArgs args, string detail)
    {
        args.Detail = detail;
        return args;
    }

    /// <remarks>Minutes and months are not supported: both begin with an m, and a mix-up would do harm.</remarks>
    private static ModerationArgs? ReadTime(string player, string time)
    {
        if (time == ForGood)
            return new ModerationArgs { Player = player, IsForGood = true };

        // Zero seconds without IsForGood ends a ban or mute. Only a bare "0" does this, since "0d"
        // or "0h" is rejected below.
        if (time == "0")
            return new ModerationArgs { Player = player };

        // "1d12h" gives (1 * 24 + 12) * 3600 = 129600 seconds. Both parts are optional, so the
        // pattern also matches an empty text; the sum of 0 then yields null.
        var (days, hours) = Duration().Match(time) is { Success: true } found ? (Count(found.Groups[1]), Count(found.Groups[2])) : (0, 0);
        return days + hours > 0 ? new ModerationArgs { Player = player, Seconds = (days * HoursPerDay + hours) * Hour } : null;

        static long Count(Group digits) => digits.Success ? long.Parse(digits.ValueSpan, CultureInfo.InvariantCulture) : 0;
    }

    private static async Task<string> Carry(string what, ModerationArgs args, string folder)
    {
        await using var server = await AccountHost.ConnectOperator(folder).ConfigureAwait(false);
        var moderation = IModeration.Over(server);
        // Replaces the operator's wording with the player that the search finds, so this has to
        // precede the request.
        args.Player = await PlayerSearch.Find(moderation, args.Player).ConfigureAwait(false);
        var player = await (what switch
        {
            "ban" => moderation.Ban(args),
            "mute" => moderation.Mute(args),
            "warn" => moderation.Warn(args),
            _ => moderation.SetRole(args),
        }).ConfigureAwait(false);
        // Lifting a ban or mute, with zero seconds and not for good, leaves nothing to object to.
        // Of the warnings, only the code of conduct kind counts.
        var canObject = what is "ban" or "mute" ? args is not { Seconds: 0, IsForGood: false } : args.Detail == NoticeKinds.CodeOfConduct;
        var hint = canObject && !player.CanAppeal ? "\nThe player cannot object: web/support.json names no page for appeals." : "";
        return $"{player.Name} ({PlayerIds.DisplayablePlayerId(player.Id)}) {player.Outcome}.{hint}";
    }

    /// <summary>
    /// Five digits per part keep the product within a long: 99999d99999h is 8,999,910,000 seconds,
    /// too many for an int.
    /// </summary>
    [GeneratedRegex(@"^(?:(\d{1,5})d)?(?:(\d{1,5})h)?\z")] private static partial Regex Duration();
}
