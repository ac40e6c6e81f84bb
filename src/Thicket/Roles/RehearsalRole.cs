using Game.Match.Flow;

namespace Thicket.Roles;

/// <summary>Plays a match of bots after the game was built, so that it comes with a list of what matches compile.</summary>
/// <remarks>Machine code made ahead leaves out some thousand small methods, which would hold up the ticks of a first match.</remarks>
internal static class RehearsalRole
{
    public static int Run()
    {
        File.Delete(MatchProgram.MatchProfile);
        using (var match = new BotMatch())
        {
            match.Begin("solo");
            while (match.Referee.State == MatchState.Running)
                match.Frame();

            match.End();
            match.KeepProfile();
        }

        return 0;
    }
}
