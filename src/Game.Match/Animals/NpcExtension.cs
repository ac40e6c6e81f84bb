namespace Game.Match.Animals;

public static class NpcExtension
{
    /// <summary>The key under which content knows a creature.</summary>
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
            default:
                Log.Error($"There's no character id for {npc}");
                return null;
        }
    }
}
