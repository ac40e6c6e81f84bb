using Engine.Network;
using Game.Match.Simulation;

namespace Thicket;

/// <summary>Lets content name the types of every part of the game.</summary>
internal static class GameContent
{
    public static void IncludeTypes()
    {
        ContentTypes.Include(typeof(NetworkIdentity).Assembly);
        ContentTypes.Include(typeof(GameCore).Assembly);
    }
}
