/*
 * Shows that a text file in the content folder decides which physics layers meet. The first test
 * reads the resulting masks and then lets two characters walk into a wall and a trigger; the
 * second checks the messages for a faulty file. The static helpers of PhysicsScene are used
 * without an instance, as the fixture already supplies the current Runtime.
 */
using System.Numerics;
using Engine.Physics;
using Engine.Tests.Assets;

namespace Engine.Tests.Physics;

public sealed class LayerMatrixTests : ContentFolderFixture
{
    [Fact]
    public void ContentSaysWhichLayersMeetAndBodiesTriggersAndMasksObey()
    {
        // Names after a colon are the sole layers that one meets; a name with a minus is taken out
        // of an otherwise full set. A layer without a list meets the others unless they exclude
        // it.
        Write("Layers.txt", "0 Default\n9 Player\n12 Flying: Default Cloud\n13 Wall\n14 Cloud: -Default\n");
        var world = Runtime.Get<PhysicsWorld>();
        world.StepsAutomatically = false;
        Assert.Equal(1 | 1 << 14, world.GetCollisionMask(12));
        // Player has no list, but Flying does not name it, so bit 12 is missing here too: the
        // relation holds in both directions.
        Assert.Equal(~(1 << 12), world.GetCollisionMask(9));
        Assert.False(new LayerMask(world.GetCollisionMask(0)).Contains(14));

        var wall = PhysicsScene.Box(0, 3, 20, 1);
        wall.SceneObject.Layer = Runtime.Current.Get<LayerNames>().Find("Wall");
        var gate = PhysicsScene.Trigger(0, 0, 9);
        gate.SceneObject.Layer = Runtime.Current.Get<LayerNames>().Find("Wall");
        var visitors = gate.SceneObject.AddComponent<VisitorCount>();
        var (walker, flyer) = (PhysicsScene.Character(-2, 0), PhysicsScene.Character(2, 0));
        walker.SceneObject.Layer = Runtime.Current.Get<LayerNames>().Find("Player");
        flyer.SceneObject.Layer = Runtime.Current.Get<LayerNames>().Find("Flying");
        Step(20);
        // The walker stops 0.5 before the wall's face at 2.5. The flyer's layer does not meet
        // Wall, so it covers 20 * 0.05 * 4 = 4.
        Assert.Equal((2, 4), (MathF.Round(walker.Position.Z, 2), MathF.Round(flyer.Position.Z, 2)));
        Assert.Equal(1, visitors.Count);

        // When the walker takes off, its visit ends; when the flyer lands, one begins.
        (walker.SceneObject.Layer, flyer.SceneObject.Layer) = (flyer.SceneObject.Layer, walker.SceneObject.Layer);
        Step(1);
        // One exit and one enter leave the count at 1 and raise the events from 1 to 3.
        Assert.Equal((1, 3), (visitors.Count, visitors.Events));

        void Step(int ticks)
        {
            for (var tick = 0; tick < ticks; tick++)
            {
                // Velocity is set anew before each tick, so that a stop at the wall does not end
                // the walk.
                walker.Velocity = flyer.Velocity = new Vector3(0, 0, 4);
                world.PushTransforms();
                world.Step(PhysicsScene.Tick);
            }
        }
    }

    [Fact]
    public void A_mistyped_layer_is_told_once_and_not_for_each_file_that_uses_it()
    {
        Write("Layers.txt", "0 Default\n9 Palyer\n12 Flying: Default Player\nCloud 14\n12 Fog\n");
        Write("Walker.xml", "<Template layer=\"Player\"/>");
        // The list is exact, so Walker.xml, which uses the missing name as well, must not add a
        // message of its own.
        Assert.Equal(
            ["Layers.txt(3): There is no layer \"Player\"; did you mean \"Palyer\"?", "Layers.txt(4): \"Cloud 14\" is no layer number with a name.", "Layers.txt(5): \"12 Fog\" needs a number of its own: 12 is that of \"Flying\"."],
            Runtime.Get<AssetDatabase>().Main.Check().Select(static mistake => $"{mistake}"));
    }

    /// <summary>
    /// Count is the number of visitors inside now, Events the number of enters and exits so far; an
    /// exit paired with an enter shows in Events alone.
    /// </summary>
    private sealed class VisitorCount : Component, ITriggerListener
    {
        public int Count { get; private set; }
        public int Events { get; private set; }

        public void OnTriggerEnter(Collider other) => (Count, Events) = (Count + 1, Events + 1);

        public void OnTriggerExit(Collider other) => (Count, Events) = (Count - 1, Events + 1);
    }
}
