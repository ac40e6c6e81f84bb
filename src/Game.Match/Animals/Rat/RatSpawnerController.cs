using System.Numerics;
using Game.Match.Players;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Lets rats join the rat; each grows up on the way.</summary>
public sealed partial class RatSpawnerController : MinionSpawnController
{
    private float _scale = 1;

    protected override NpcEnum Kind => NpcEnum.RatMinion;

    /// <summary>On the server, begins again with another number of rats of another size.</summary>
    /// <returns>How many there could be before.</returns>
    public int ResetMinions(int maxMinions, float scale)
    {
        var before = MaxMinions;
        _scale = scale;
        StrikeDown();
        CooldownInSeconds = [.. Enumerable.Range(0, Math.Max(1, maxMinions)).Select(static wait => (float)wait)];
        Begin();
        return before;
    }

    protected override MinionBotController AddMind(SceneObject minion)
    {
        minion.Transform.TweenScale(new Vector3(_scale), CooldownInSeconds[0]).For(minion.Transform);
        return minion.AddComponent<RatMinionBotController>();
    }
}
