/*
 * Loads a rig with a caster and three targets, runs frames, and notes the target at which each new
 * projectile arrives. Seven hits are enough to see the caster sweep from left to right, back
 * again, and turn once more.
 */
using Game.Testing;
using Thicket.Content;
using Thicket.Views;

namespace Thicket.Tests;

public sealed class CasterTests : RuntimeTest
{
    [Fact]
    public void A_caster_fires_at_its_targets_there_and_back()
    {
        GameContent.IncludeTypes();
        var rig = Runtime.Get<AssetDatabase>().Load<SceneObject>("CasterRig")!.Instantiate();
        var targets = rig.Transform.Children.Where(static child => child.Name is "left" or "middle" or "right").ToArray();
        var hits = new List<string>();
        var flying = new HashSet<VFXArenaProjectile>();
        Patience.Until(() => hits.Count >= 7, () =>
        {
            Runtime.Frame(1 / 60.0);
            foreach (var shot in Runtime.Scenes.FindAll<VFXArenaProjectile>())
            {
                var target = targets.FirstOrDefault(target => target.Position == shot.Transform.Position);
                // A shot that stays at a target for several frames is counted once, as Add is true
                // only the first time. Shots between targets are not added, so they can still
                // count later.
                if (target.Exists() && flying.Add(shot))
                    hits.Add(target.Name);
            }
        });

        Assert.Equal(["left", "middle", "right", "right", "middle", "left", "middle"], hits);
    }
}
