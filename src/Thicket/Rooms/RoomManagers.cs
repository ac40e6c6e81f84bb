using Game.Match.Hosting;

namespace Thicket.Rooms;

/// <summary>Chooses the manager of a server's room by the settings.</summary>
internal static partial class RoomManagers
{
    [Dependency] private static partial ServerDefines Defines { get; }

    public static IRoomManager Create() =>
        Defines.TollanEnabled ? new TollanManager(Defines, new MainLoopWatch(Runtime.Current.Time).IsAlive)
        : Defines.MatchmakerUrl.Length > 0 ? new StandaloneRoom(new MatchmakerRegistration(Defines))
        : new StandaloneRoom();
}
