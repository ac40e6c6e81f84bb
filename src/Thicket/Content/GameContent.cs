using Game.Screens.Hud;

namespace Thicket.Content;

/// <summary>Lets content name the types of every part of the game.</summary>
internal static class GameContent
{
    public static void IncludeTypes() => ContentTypes.Include(typeof(GameplayView).Assembly);
}
