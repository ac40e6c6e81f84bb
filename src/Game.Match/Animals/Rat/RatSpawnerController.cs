using System.Numerics;
using Engine.Network;
using Game.Match.Network;
using Game.Match.Players;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Creates the rat's minions.</summary>
public sealed partial class RatSpawnerController : MinionSpawnController
{
    protected override NpcEnum Kind => NpcEnum.RatMinion;

    /// <summary>Greatest number of minions after <see cref="ResetMinions"/>, or 0 before the first call.</summary>
    [Sync] private partial int ChangedCount { get; set; }

    [Sync] private partial float ChangedScale { get; set; }

    /// <summary>On the server, replaces the minions by another number of minions with another size.</summary>
    /// <returns>The greatest number of minions before.</returns>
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

    /// <summary>Sets the size of all minions on a client, which otherwise shows a minion in its usual size when it first sees it.</summary>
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
