namespace Thicket;

/// <summary>The help text of the command line.</summary>
internal static class Usage
{
    private const string Text = """
        play                                play
        play server                         let others play on this machine
        play server rest MINUTES            tell the players of the server here that it rests for so long; 0 ends that
        play server require BUILD           let only players in whose game is this build or a later one
        play server ban PLAYER 3d           keep a player of the server here out for so long: 12h, 3d, forever; 0 ends that. "cheating" behind it tells him why
        play server mute PLAYER 3d          let his clan read nothing that he writes
        play server warn PLAYER             remind him of the code of conduct; "self-harm" behind it tells him who listens instead
        play server role PLAYER vip_gold    give him a badge: vip_bronze, vip_silver, vip_gold, content_creator; none takes them away
        play accounts                       keep the accounts for a cluster, whose match servers are elsewhere (docs/cluster.md)
        play scheduler                      keep match servers ready on this machine and all that join it
        play scheduler join HOST            let the scheduler of another machine start match servers here
        play join HOST[:PORT]               play with others on another machine
        play thicket://HOST/?m=CODE         join the team of a friend there; ?f=ID asks somebody to be one
        play view NAME                      look at an animal, an arena, an effect, a sound, a screen, or at a folder of them
        play build-content                  check all content and pack it into one file
        play publish                        pack what players get without a new version, for a web server

        These go straight into a match:
                              --mode solo (duo, trio, deathmatch, halloween, newyear, goldenweek, birthday)  --port N  --fallback 1 (joins without UDP)
        So do these, for a guest:
                              --animal LION  --name NAME
                              --with cluster_bomb,bomb_fuel=5,upgrades,instinct,prestige=3,trophies=300 (items, whose levels may follow, and what else he has earned)
        And a view these:     --language ID  --size 1920x1080  --quality Low  --shot FILE (writes a picture instead, or many into a folder, --after 1 second)  --sound FILE (writes a minute of sound)
        """;

    public static int Show()
    {
        Console.WriteLine(Text);
        return 0;
    }

    /// <summary>Prints the help after an invalid command line.</summary>
    /// <param name="nonsense">The invalid part.</param>
    public static int Complain(string nonsense = "")
    {
        Console.Error.WriteLine(Text);
        if (nonsense.Length > 0)
            Console.Error.WriteLine($"\nThere is no such thing here: {nonsense}");

        return 2;
    }
}
