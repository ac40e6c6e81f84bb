/*
 * Prints the help of the command line and returns 0 when the help was asked for, or 2 after an
 * invalid command or argument. All methods draw on one text: Show and Complain print the whole of
 * it, while Explain picks out the lines of a single command by the way they begin. Because of that
 * search, the layout of the text matters to the code as well as to the reader.
 */
namespace Thicket;

/// <summary>The help text of the command line.</summary>
internal static class Usage
{
    /// <summary>
    /// Explain searches these lines, so a command needs its whole help on one line, beginning with
    /// "play" and the command's words, with single spaces between them and at least one space
    /// behind. The closing quotes set the indentation that is cut off; a line indented deeper than
    /// they are would no longer be found.
    /// </summary>
    private const string Text = """
        play                                play
        play server                         let others play on this machine
        play server rest MINUTES            tell players that this server rests for so many minutes; 0 ends the rest
        play server require BUILD           let only players in whose game is build BUILD or a later one
        play server ban PLAYER 3d           ban a player for 3 days; also 12h, 1d12h or forever; 0 ends the ban. With "cheating" at the end, the player reads why
        play server mute PLAYER 3d          hide a player's messages from the clan
        play server warn PLAYER             remind a player of the code of conduct; with "self-harm" at the end, tell the player who can help
        play server role PLAYER vip_gold    give a player a badge: vip_bronze, vip_silver, vip_gold or content_creator; none removes them
        play accounts                       keep the accounts for a cluster, whose match servers run elsewhere (docs/cluster.md)
        play scheduler                      keep match servers ready on this machine, and on all machines that join it
        play scheduler join HOST            let the scheduler on HOST start match servers on this machine
        play join HOST[:PORT]               play on the server of another machine
        play thicket://HOST/?m=CODE         join a friend's team on that server; ?f=ID sends a friend request
        play view NAME                      look at an animal, an arena, an effect, a sound, a screen, or a folder of them
        play build-content                  check all content and pack it into one file
        play publish                        pack the content that players can download without a new version, for a web server

        These begin a match at once:
                              --mode solo (duo, trio, deathmatch, halloween, newyear, goldenweek, birthday)  --port N  --fallback 1 (joins without UDP)
        These as well, as a guest:
                              --animal LION  --name NAME
                              --with cluster_bomb,bomb_fuel=5,upgrades,instinct,prestige=3,trophies=300 (items, with their levels if you like, and what else the guest has earned)
        For "play view":      --language ID  --size 1920x1080  --quality Low  --shot FILE (writes a picture, or many into a folder; --after 1 waits a second before)  --sound FILE (writes a minute of sound)
        """;

    /// <summary>
    /// Uses the standard output, because here the help is the result. The other two methods write
    /// to the error output, which keeps their text out of redirected results.
    /// </summary>
    public static int Show()
    {
        Console.WriteLine(Text);
        return 0;
    }

    /// <summary>Prints the help for a command whose arguments are invalid.</summary>
    /// <param name="command">The command, such as "server rest".</param>
    public static int Explain(string command)
    {
        // The space after the command stops longer words from matching. "server rest" finds the
        // line with MINUTES, while "server" alone would find all lines that begin with "play
        // server ". A command that is not in the text prints just an empty line.
        Console.Error.WriteLine(string.Join('\n', Text.Split('\n').Where(line => line.StartsWith($"play {command} ", StringComparison.Ordinal))));
        return 2;
    }

    /// <summary>Prints the help after an invalid command line.</summary>
    /// <param name="nonsense">The invalid part.</param>
    public static int Complain(string nonsense = "")
    {
        Console.Error.WriteLine(Text);
        // Empty means that there is no single part to name. Otherwise the argument follows the
        // long help, so that it stands at the end, next to the prompt.
        if (nonsense.Length > 0)
            Console.Error.WriteLine($"\nUnknown argument: {nonsense}");

        return 2;
    }
}
