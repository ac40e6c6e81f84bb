/*
 * Keeps two facts in one JSON file: until when the server rests, and the oldest build it admits. A
 * running server polls Find, which goes through Read at most once a second and logs a change. The
 * operator's command enters at Run, which checks the amount, changes one of the facts and writes
 * both back to the same file. Between reads, the last text and the last announcement are kept
 * together, so that unchanged text is not parsed again.
 */
using System.Globalization;
using System.Text;
using Backend.Hosting;
using Backend.Web;
using Game.Account.Configuration;
using Game.Match.Hosting;
using Game.Platform.Device;
using Game.Platform.Texts;

namespace Thicket.Serve;

/// <summary>The operator's announcements to the players of this server, in a file that may change while the server runs.</summary>
internal sealed class Announcements(string folder)
{
    private const long CacheMilliseconds = 1000;
    private const int Minute = 60;
    private const int MinutesPerDay = 24 * 60;

    /// <summary>The longest rest in minutes. More is a mistake, such as a time in Unix seconds.</summary>
    private const int LongestRest = 365 * MinutesPerDay;

    private const string Name = "announcement.json";

    private static readonly EditedFormat Format = new(AnnouncementPlan.Descriptor) { IgnoresCase = true, SkipsUnknownNames = true };

    private readonly EditedFiles _files = new(folder, static _ => null, Log.Error);
    private readonly MistakeLog _mistakes = new(Log.Error, ServerLog.LogDecision);
    private string? _text;
    private Announcement _last = new();
    /// <summary>
    /// Makes the first Find read the file, even at a tick count of 0: 0 - (-1000) is not below
    /// 1000.
    /// </summary>
    private long _readAt = -CacheMilliseconds;

    /// <summary>Returns the current announcement, which may be a second old.</summary>
    public Announcement Find()
    {
        if (Environment.TickCount64 - _readAt < CacheMilliseconds)
            return _last;

        _readAt = Environment.TickCount64;
        var now = Read();
        // Compares descriptions, both made with the present time, so a rest that merely runs out
        // is not logged, nor is a shift within the same minute.
        if (Describe(now) != Describe(_last))
            ServerLog.LogDecision(Describe(now));

        // Read returns this field when the text is unchanged, so each result has to be stored here
        // before the next Read.
        return _last = now;
    }

    /// <summary>Runs the command "rest MINUTES" or "require BUILD". 0 withdraws the announcement.</summary>
    public static int Run(string what, string amount)
    {
        // NumberStyles.None admits digits only, so a sign, a space or a fraction is refused and
        // the number cannot be negative.
        if (!long.TryParse(amount, NumberStyles.None, CultureInfo.InvariantCulture, out var number) || number > int.MaxValue)
            return Usage.Explain($"server {what}");

        if (what == "rest" && number > LongestRest)
        {
            // Whole divisions: 1700000000 minutes are 1180555 days, shown as 3234 years.
            Console.Error.WriteLine($"\"rest\" takes minutes, and {number} of them are {number / MinutesPerDay / 365} years.");
            return 2;
        }

        // If the build is unknown, the pattern does not match and any number passes.
        if (what == "require" && FindBuild() is { } build && number > build)
        {
            Console.Error.WriteLine($"This is build {build}, so with {number} nobody could play.");
            return 2;
        }

        var folder = new RuntimeOptions().PersistentFolder;
        if (!ServerSecrets.AreIn(folder))
        {
            Console.Error.WriteLine($"No server has kept its accounts in {folder}. Its own user has to say this, as with: sudo -Hu USER ./play server {what} {amount}");
            return 1;
        }

        var announcements = new Announcements(folder);
        // The file holds a moment in Unix seconds, not a duration: 30 becomes now + 1800. 0 stays
        // 0, which is long past and so means no rest.
        var until = number == 0 ? 0 : TimeProvider.System.GetUtcNow().ToUnixTimeSeconds() + number * Minute;
        var earlier = announcements.Read();
        // Copies the earlier announcement, so that "rest" keeps the required build and "require"
        // keeps the rest.
        var announcement = what == "rest" ? earlier with { RestsUntil = until } : earlier with { OldestBuild = number };
        announcements.Write(announcement);

        // Another operator may have announced what this replaces.
        Func<Announcement, string> describe = what == "rest" ? DescribeRest : DescribeBuilds;
        var before = describe(earlier);
        // Mentions the earlier state only if it was in force and differs: "require 120" after 100
        // adds "(before: build 100 or later)", but repeating 120 adds nothing.
        var replaced = before == describe(new Announcement()) || before == describe(announcement) ? "" : $" (before: {before})";
        Console.WriteLine($"Told the players of the server whose accounts are in {folder}: {Describe(announcement)}{replaced}.");
        return 0;
    }

    private static string Describe(Announcement announcement) => $"the server {DescribeRest(announcement)}, and admits games of {DescribeBuilds(announcement)}";

    private static string DescribeRest(Announcement announcement) =>
        announcement.RestsUntil > TimeProvider.System.GetUtcNow().ToUnixTimeSeconds()
            ? $"rests until {DateTimeOffset.FromUnixTimeSeconds(announcement.RestsUntil).ToString("yyyy-MM-dd HH:mm", CultureInfo.InvariantCulture)} UTC"
            : "does not rest";

    private static string DescribeBuilds(Announcement announcement) => announcement.OldestBuild > 0 ? $"build {announcement.OldestBuild} or later" : "any build";

    public void Write(Announcement announcement) => AtomicFile.Write(Path.Combine(folder, Name), file => file.Write(Encoding.UTF8.GetBytes(JsonText.Write(announcement))));

    /// <summary>The build number of this program. None if its content is packed.</summary>
    private static long? FindBuild() =>
        ContentFolder.TryFind(Path.Combine("content", "settings", "BuildInfo.txt"), out var path)
        && long.TryParse(BuildInfoData.Load(File.ReadAllText(path)).BuildNumber, CultureInfo.InvariantCulture, out var build) ? build : null;

    /// <remarks>While the file is invalid, the last valid announcement remains in force. Each mistake is logged once.</remarks>
    private Announcement Read()
    {
        var text = _files.FindText(Name) ?? "{}";
        if (text == _text)
            return _last;

        // The text is remembered even if it proves invalid, so it is not parsed again until
        // someone edits it.
        var json = new EditedJson(Name, _text = text, Format);
        // Comes before the check for content, so that mistakes are also reported when nothing
        // usable was read.
        _mistakes.Compare(Name, json.Mistakes, isNew: true);
        if (json.Content == null)
            return _last;

        var plan = (AnnouncementPlan)json.ToMessage();
        return new Announcement(plan.RestsUntil, plan.OldestBuild);
    }
}
