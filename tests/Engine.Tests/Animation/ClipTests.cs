/*
 * Writes clips and controllers as XML into the content folder, loads them through Assets and
 * checks what was made of them. Clips are checked through At, which picks the frames of one bone,
 * and Same, which compares rotations; the bones that may be named come from SampleSkeleton.
 * Mistakes in a file have to show up in the log, and good files must leave it empty. The last test
 * lets an animator play while the files beneath it are reloaded.
 */
using System.Numerics;
using Engine.Animation;
using Engine.Tests.Assets;

namespace Engine.Tests.Animation;

public sealed class ClipTests : ContentFolderFixture
{
    [Fact]
    public void TheSecondHalfMirrorsTheFirstAndTheEndIsTheBeginning()
    {
        // There is a single key at 0; the mirrored pose at half time and the return to the
        // beginning at the end are derived from it.
        Write("Step.xml", """
            <AnimationClip length="1" loop="true" mirror="true" floats="true">
              <Key at="0" UpperLegR="-40 10 0" UpperLegL="30" Hips.move="0.1 0.2 0"/>
            </AnimationClip>
            """);
        var clip = Assets.Load<AnimationClip>("Step")!;
        // Mirroring flips the sideways part of the move, X, and keeps the height.
        Assert.Equal([new Vector3(0.1f, 0.2f, 0), new Vector3(-0.1f, 0.2f, 0), new Vector3(0.1f, 0.2f, 0)], At(clip, "Hips", 0, 0.5f, 1).Select(static pose => pose.Move));
        // The left leg takes over the right leg's turn, with the pitch of -40 kept and the yaw of
        // 10 turned into -10.
        Assert.True(Same(Rotation.FromEuler(-40, -10, 0), At(clip, "UpperLegL", 0.5f)[0].Turn));
        Assert.True(Same(Rotation.FromEuler(30, 0, 0), At(clip, "UpperLegR", 0.5f)[0].Turn));
    }

    [Fact]
    public void PosesAreKeyedPairedEasedAndDelayed()
    {
        // Times are fractions of the clip, whatever its length. UpperArm without a side means both
        // arms, and the key at 0.5 takes its arms and spine from the pose and adds the head.
        Write("Wave.xml", """
            <AnimationClip length="2">
              <Pose name="up" UpperArm="0 0 90" Spine.scale="0.25"/>
              <Key at="0" UpperArm="0" Head="0" Spine.scale="1"/>
              <Key at="0.5" ease="Linear" pose="up" Head="50"/>
              <Delay Head="0.25"/>
              <Event at="0.5" call="Wave(left)"/>
            </AnimationClip>
            """);
        var clip = Assets.Load<AnimationClip>("Wave")!;
        // Halfway to the key at 0.5, and linear, so half of the 90 degrees.
        Assert.True(Same(Rotation.FromEuler(0, 0, 45), At(clip, "UpperArmR", 0.25f)[0].Turn));
        // The left arm gets the mirrored turn. No key follows the one at 0.5, so its pose holds
        // until the end.
        Assert.True(Same(Rotation.FromEuler(0, 0, -90), At(clip, "UpperArmL", 1)[0].Turn));
        // The delay of 0.25 shows at 0.5 what the head would do at 0.25: half of 50.
        Assert.True(Same(Rotation.FromEuler(25, 0, 0), At(clip, "Head", 0.5f)[0].Turn));
        // One number scales the length and the other axes make up for it: 1 / sqrt(0.25) = 2, so
        // the volume stays 2 * 0.25 * 2 = 1.
        Assert.Equal(new Vector3(2, 0.25f, 2), At(clip, "Spine", 1)[0].Scale);
        Assert.Equal(("Wave", "left", 0.5f), (clip.Events[0].Method, clip.Events[0].Text, clip.Events[0].Time));
    }

    [Theory]
    [InlineData("""<Key at="0" Haed="10"/>""", "There is no bone \"Haed\"")]
    [InlineData("""<Key at="2" Head="10"/>""", "A clip runs from 0 to 1.")]
    [InlineData("""<Key at="0" Head="1 2"/>""", "neither one number nor three")]
    [InlineData("""<Key at="0" pose="none"/>""", "There is no pose \"none\"")]
    [InlineData("""<Event at="0" call="Call("/>""", "which method to call")]
    [InlineData("""<Kye at="0"/>""", "Unknown element <Kye>")]
    public void MistakesAreReportedWithTheirLine(string line, string problem)
    {
        // The bad line is always the second one of the file, which is the number the message must
        // carry.
        Write("Bad.xml", $"<AnimationClip>\n{line}\n</AnimationClip>");
        Assert.Null(Assets.Load<AnimationClip>("Bad"));
        Assert.Contains(Logged, entry => entry.Contains("Bad.xml(2)") && entry.Contains(problem));
    }

    [Fact]
    public void ControllersAndOverridesAreRead()
    {
        Write("Walk.xml", """<AnimationClip loop="true"><Key at="0" Head="1"/></AnimationClip>""");
        Write("Stomp.xml", """<AnimationClip><Key at="0" Head="2"/></AnimationClip>""");
        Write("Body.xml", """
            <AnimatorController>
              <Float name="Speed" value="1"/>
              <Trigger name="Jump"/>
              <Layer name="Base" bones="Head">
                <State name="Move" blend="Speed" speedBy="Speed">
                  <Clip use="@Walk" at="0"/>
                  <Clip use="@Stomp" at="1" speed="-1"/>
                  <Go to="Air" when="Jump Speed>0.5" fade="0.3"/>
                </State>
                <State name="Air" clip="@Stomp"><Go to="Move" after="1"/></State>
              </Layer>
            </AnimatorController>
            """);
        // Replaces Walk wherever the controller uses it; a clip that is not listed, like Stomp,
        // resolves to itself.
        Write("HeavyBody.xml", """<AnimatorOverride controller="@Body"><Clip of="@Walk" use="@Stomp"/></AnimatorOverride>""");
        var heavy = Assets.Load<AnimatorController>("HeavyBody");
        Assert.Empty(Logged);
        var move = heavy!.Layers[0].States[0];
        Assert.Equal(("Stomp", "Stomp"), (heavy.Resolve(move.Clips[0].Clip).Name, heavy.Resolve(move.Clips[1].Clip).Name));
        // Parameters are stored as indices: Speed is 0, and the missing second blend axis is -1.
        Assert.Equal((0, -1, 0, -1f), (move.BlendX, move.BlendY, move.SpeedParameter, move.Clips[1].Speed));
        // A space joins conditions that must all hold. A bare name like Jump, parameter 1, means
        // not equal to 0.
        Assert.Equal([new AnimatorCondition(1, Comparison.NotEqual, 0), new AnimatorCondition(0, Comparison.Greater, 0.5f)], move.Transitions[0].Conditions);
        Assert.Equal((1f, move), (heavy.Layers[0].States[1].Transitions[0].ExitTime, heavy.Layers[0].States[1].Transitions[0].Target));
    }

    [Fact]
    public void AControllerStartsFromAnotherOne()
    {
        Write("Walk.xml", """<AnimationClip length="1"><Key at="0" Head="0"/></AnimationClip>""");
        Write("Leap.xml", """<AnimationClip length="1"><Key at="0" Head="9"/></AnimationClip>""");
        Write("Body.xml", """
            <AnimatorController>
              <Float name="Speed"/>
              <Layer name="Base" bones="Head">
                <State name="Move" clip="@Walk" speedBy="Speed"><Go to="Rest" when="Speed=0"/></State>
                <State name="Rest" clip="@Walk"><Go to="Move" when="Speed>0"/></State>
              </Layer>
              <Layer name="Arms"><State name="Empty"/></Layer>
            </AnimatorController>
            """);
        // Layers and states are matched with those of Body by name; what an element leaves out is
        // inherited.
        Write("FrogBody.xml", """
            <AnimatorController controller="@Body">
              <Trigger name="Leap"/>
              <Layer name="Base">
                <State name="Move" clip="@Leap"/>
                <State name="Rest"><Go to="Croak" when="Leap"/></State>
                <State name="Croak" clip="@Walk"/>
              </Layer>
            </AnimatorController>
            """);
        var frog = Assets.Load<AnimatorController>("FrogBody")!;
        Assert.Empty(Logged);
        // New parameters follow the inherited ones, so the indices stored in inherited states stay
        // valid.
        Assert.Equal(["Speed", "Leap"], frog.Parameters.Select(static parameter => parameter.Name));
        Assert.Equal(["Base", "Arms"], frog.Layers.Select(static layer => layer.Name));
        // Inherited states keep their places and the new one comes after them.
        var (move, rest, croak) = (frog.Layers[0].States[0], frog.Layers[0].States[1], frog.Layers[0].States[2]);
        Assert.Equal(("Leap", 0, "Walk"), (move.Clips[0].Clip.Name, move.SpeedParameter, rest.Clips[0].Clip.Name));
        // Move names no transition and keeps its own, which leads to the Rest of this controller.
        // Rest names one, and that replaces the inherited one instead of joining it.
        Assert.Equal((rest, croak), (move.Transitions.Single().Target, rest.Transitions.Single().Target));
        Assert.Equal(["Head"], frog.Layers[0].Mask);
    }

    [Fact]
    public void AModelFollowsAClipThatChangesWhileItPlays()
    {
        Write("Nod.xml", """<AnimationClip><Key at="0" Head.move="1 0 0"/></AnimationClip>""");
        Write("Body.xml", """<AnimatorController><Layer name="Base"><State name="Nod" clip="@Nod"/></Layer></AnimatorController>""");
        var head = new SceneObject("Head", new SceneObject("Model"));
        var animator = head.Transform.Root.AddComponent<Animator>();
        animator.Controller = Assets.Load<AnimatorController>("Body");
        animator.Evaluate(0);
        Assert.Equal(1, head.Transform.LocalPosition.X);
        // The new version also has a track for Jaw, which this model lacks, so the animator has to
        // bind its tracks anew rather than only read other values.
        Write("Nod.xml", """<AnimationClip><Key at="0" Jaw="1" Head.move="3 0 0"/></AnimationClip>""");
        Assets.Reload(Assets.Main, "Nod.xml");
        animator.Evaluate(0);
        Assert.Equal(3, head.Transform.LocalPosition.X);
        Write("Body.xml", """<AnimatorController><Layer name="Base"><State name="Still"/></Layer></AnimatorController>""");
        Assets.Reload(Assets.Main, "Body.xml");
        animator.Evaluate(0);
        // The state that was playing is gone. The animator starts in Still, which moves nothing,
        // and the head returns to its own place.
        Assert.Equal(0, head.Transform.LocalPosition.X);
        Assert.True(animator.GetCurrentState(0).IsName("Still"));
    }

    /// <summary>
    /// Times are fractions from 0 to 1, rounded to the nearest frame: with 61 frames, 0.5 gives
    /// index 30 and 1 the last one. Single makes a missing or doubled track fail the test.
    /// </summary>
    private static BonePose[] At(AnimationClip clip, string bone, params float[] times)
    {
        var frames = clip.Bones.Single(track => track.Bone == bone).Frames;
        return [.. times.Select(time => frames[(int)MathF.Round(time * (frames.Length - 1))])];
    }

    /// <summary>
    /// A quaternion and its negative are the same turn, hence the absolute value. The limit lets
    /// about half a degree pass.
    /// </summary>
    private static bool Same(Quaternion a, Quaternion b) => MathF.Abs(Quaternion.Dot(a, b)) > 0.99999f;
}
