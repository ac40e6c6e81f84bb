/*
 * Passes the start or stop of a special or passive to each ISpecial component of the player, with
 * the same properties for all. It keeps no state and does not check that a stop follows a start;
 * without such components a call does nothing.
 */
using Game.Platform.Objects;

namespace Game.Match.Specials;

/// <summary>Notifies the components that show a player's special and passive.</summary>
public static class SpecialShowing
{
    public static void StartSpecial(this SceneObject player, SpecialProperties properties)
    {
        foreach (var shown in player.Each<ISpecial>())
            shown.StartSpecial(properties);
    }

    public static void StopSpecial(this SceneObject player, SpecialProperties properties)
    {
        foreach (var shown in player.Each<ISpecial>())
            shown.StopSpecial(properties);
    }

    public static void StartPassive(this SceneObject player, SpecialProperties properties)
    {
        foreach (var shown in player.Each<ISpecial>())
            shown.StartPassive(properties);
    }

    /// <summary>
    /// Calls only StopPassive, so a special shown at the same time gets no stop from here.
    /// </summary>
    public static void StopPassive(this SceneObject player, SpecialProperties properties)
    {
        foreach (var shown in player.Each<ISpecial>())
            shown.StopPassive(properties);
    }
}
