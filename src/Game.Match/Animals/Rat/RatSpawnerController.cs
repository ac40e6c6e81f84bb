using System.Numerics;
using Engine.Network;
using Game.Match.Network;
using Game.Match.Players;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Lets rats join the rat; each grows up on the way.</summary>
public sealed partial class RatSpawnerController : MinionSpawnController
{
    protected override NpcEnum Kind => NpcEnum.RatMinion;

    /// <summary>How many rats there can be after a reset; 0 before any.</summary>
    [Sync] private partial int ChangedCount { get; set; }

    [Sync] private partial float ChangedScale { get; set; }

    /// <summary>On the server, begins again with another number of rats of another size.</summary>
    /// <returns>How many there could be before.</returns>
    public int ResetMinions(int maxMinions, float scale)
    {
        var before = MaxMinions;
        StrikeDown();
        (ChangedCount, ChangedScale) = (Math.Max(1, maxMinions), scale);
        ChangeWaits();
        Begin();
        return before;
    }

    public override void FixedUpdateLoop()
    {
        base.FixedUpdateLoop();
        if (IsServer || ChangedCount == 0)
            return;

        if (MaxMinions != ChangedCount)
            ChangeWaits();

        ShowSize();
    }

    protected override MinionBotController AddMind(SceneObject minion)
    {
        if (ChangedCount > 0)
            minion.Transform.TweenScale(new Vector3(ChangedScale), CooldownInSeconds[0]).For(minion.Transform);

        return minion.AddComponent<RatMinionBotController>();
    }

    private void ChangeWaits() => CooldownInSeconds = [.. Enumerable.Range(0, ChangedCount).Select(static wait => (float)wait)];

    /// <summary>A rat may come into a client's sight at any time, and always comes in its usual size.</summary>
    private void ShowSize()
    {
        foreach (var netId in MinionsNetIdList)
        {
            var rat = GameNetworkHelper.GetObjectFromNetIdValue(netId);
            if (rat.Exists())
                rat.Transform.LocalScale = new Vector3(ChangedScale);
        }
    }
}
