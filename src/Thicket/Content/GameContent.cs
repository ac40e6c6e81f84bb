using Game.Screens.Hud;

namespace Thicket.Content;

/// <summary>Makes the types of all parts of the game available to content.</summary>
internal static class GameContent
{
    public static void IncludeTypes() => ContentTypes.Include(typeof(GameplayView).Assembly);
}
