using System.Text;
using Game.Match.Hosting;
using Thicket;
using Thicket.Content;
using Thicket.Play;
using Thicket.Rooms;
using Thicket.Serve;
using Thicket.Views;

// The default encoding of a console on Windows depends on the country, and lacks the letters of most players' names.
if (OperatingSystem.IsWindows())
    Console.OutputEncoding = new UTF8Encoding(encoderShouldEmitUTF8Identifier: false);

try
{
    // Codes, payments and what the player does lie there in files that others could read.
    PrivateFolder.TryCreate(new RuntimeOptions().PersistentFolder);

    // Keeps the data of tests apart from the progress that developers make as players.
    if (new ServerDefines().CheatsEnabled)
        AppContext.SetData(RuntimeOptions.FolderPart, "cheats");

    return args switch
    {
        ["--help" or "-h" or "help"] => Usage.Show(),
        ["server", "rest" or "require", .. var words] => Announcements.Run(args[1], words is [var amount] ? amount : ""),
        ["server", "ban" or "mute" or "warn" or "role", .. var words] => Moderation.Run(args[1], words),
        ["server", .. var arguments] when RoleOptions.Read(arguments, hasHost: false) is { } options => ServerRole.Run(options),
        ["server", var what, ..] when !what.StartsWith("--", StringComparison.Ordinal) => Usage.Complain(string.Join(' ', args)),
        ["accounts", .. var arguments] when RoleOptions.Read(arguments, hasHost: false) is { } options => AccountRole.Run(options),
        ["scheduler", .. var arguments] when SchedulerOptions.Read(arguments) is { } options => SchedulerRole.Run(options),
        ["join", .. var arguments] when RoleOptions.Read(arguments, hasHost: true) is { } options => options.IsMatch ? JoinRole.Run(options) : ClientRole.Run(options),
        ["join", .. var words] when RoleOptions.Read([.. words.Take(1)], hasHost: true) == null => Usage.Explain("join"),
        [var link] when RoleOptions.ReadLink(link) is { } options => ClientRole.Run(options),
        ["build-content", .. var arguments] => BuildContent.Run(arguments),
        ["publish", .. var arguments] => PublishContent.Run(arguments),
        ["rehearse"] => RehearsalRole.Run(),
        ["time", "newcomer"] => NewcomerTimes.Run(),
        ["time", .. var arguments] => StartTimes.Run(arguments.FirstOrDefault(""), arguments.ElementAtOrDefault(1)),
        ["view", .. var arguments] => ViewContent.Run(arguments),
        _ when RoleOptions.Read(args, hasHost: false) is { } options => options.IsMatch ? HostRole.Run(options) : ClientRole.Run(options),
        _ => Usage.Complain(RoleOptions.FindNonsense(args)),
    };
}
catch (Exception exception) when (EndReason.Of(exception) is { } reason)
{
    ErrorOutput.Write(new LogEntry(LogType.Error, reason, ""));
    return EndReason.CodeOf(exception);
}
