/*
 * Translates between content keys and NpcEnum with two separate switches, so a new creature needs
 * a case in both. They are not exact inverses for guards: FindNpc picks the female ones by a
 * skinId other than 0, while ToNpcId returns separate keys for them.
 */
namespace Game.Match.Animals;

public static class NpcExtension
{
    /// <summary>Returns the creature with a content key. For guards, the skin decides between man and woman.</summary>
    public static NpcEnum? FindNpc(string? key, uint skinId) => key switch
    {
        "guard" => skinId == 0 ? NpcEnum.MaleGuard : NpcEnum.FemaleGuard,
        "guard_unique" => skinId == 0 ? NpcEnum.MaleUniqueGuard : NpcEnum.FemaleUniqueGuard,
        "kangaroochild" => NpcEnum.Joey,
        "ratminion" => NpcEnum.RatMinion,
        "oxpecker" => NpcEnum.OxPecker,
        "beeturret" => NpcEnum.BeeTurret,
        _ => null,
    };

    /// <summary>Returns the content key of a creature.</summary>
    public static string? ToNpcId(this NpcEnum npc)
    {
        switch (npc)
        {
            case NpcEnum.MaleGuard: return "guard";
            case NpcEnum.FemaleGuard: return "guardfemale";
            case NpcEnum.MaleUniqueGuard: return "guard_unique";
            case NpcEnum.FemaleUniqueGuard: return "guardfemale_unique";
            case NpcEnum.Joey: return "kangaroochild";
            case NpcEnum.RatMinion: return "ratminion";
            case NpcEnum.OxPecker: return "oxpecker";
            case NpcEnum.BeeTurret: return "beeturret";
            // A member without a case, or a number cast to the enum, ends up here, so callers must
            // be ready for null.
            default:
                Log.Error($"There's no character id for {npc}");
                return null;
        }
    }
}
