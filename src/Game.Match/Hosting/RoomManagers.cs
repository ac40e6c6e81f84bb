namespace Game.Match.Hosting;

/// <summary>Finds out who looks after a server's room.</summary>
public static class RoomManagers
{
    public static IRoomManager Create() => new StandaloneRoom();
}
