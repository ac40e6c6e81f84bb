/*
 * Runs the real animator controller without a match and checks the poses it produces. CreateAnimal
 * builds bare joints from the shared skeleton, while the flamingo test loads a model with legs of
 * its own. Each test sets parameters, plays states or fires triggers, advances time with Evaluate
 * and then reads bone transforms through Find. The order matters, since poses change only when the
 * animator is evaluated.
 */
using System.Numerics;
using Engine.Animation;
using Engine.Sculpting;
using Game.Match.Animals;

namespace Game.Match.Tests.Animals;

/// <summary>The game's own animation clips, on the skeleton that all animals share.</summary>
public sealed class SharedClipTests : RuntimeTest
{
    [Fact]
    public void AnAnimalRunsAndShootsAtOnceWithItsFeetOnTheFloorAndItsWeaponAhead()
    {
        var animator = CreateAnimal();
        animator.SetFloat("Vertical", 1);
        animator.SetInteger("Weapon", 1);
        animator.SetBool("IsAiming", true);
        // Half a second passes before measuring, so the blend from the starting pose does not
        // distort the lowest foot height or the stride.
        animator.Evaluate(0.5f);
        var (lowest, stride) = (float.MaxValue, 0f);
        for (var i = 0; i < 60; i++)
        {
            animator.Evaluate(1 / 60f);
            var (left, right) = (Find(animator, "FootL").Position, Find(animator, "FootR").Position);
            lowest = MathF.Min(lowest, MathF.Min(left.Y, right.Y));
            stride = MathF.Max(stride, MathF.Abs(left.Z - right.Z));
            // A forward Z above 0.8 keeps the weapon hand within about 37 degrees of straight
            // ahead in each of the 60 frames.
            Assert.True(Find(animator, "HandR").Forward.Z > 0.8f);
        }

        Assert.InRange(lowest, 0.03f, 0.12f);
        Assert.True(stride > 0.25f);
        animator.Play("FirstWeapon", animator.GetLayerIndex("Shooting"), 0);
        animator.Evaluate(0.05f);
        // Just after the shot the hand must tip upwards, here by more than about 17 degrees.
        Assert.True(Find(animator, "HandR").Forward.Y > 0.3f);
        animator.Evaluate(0.5f);
        animator.Evaluate(0.1f);
        // About 0.65 seconds after the shot, the shooting layer must have gone back to its resting
        // state by itself.
        Assert.True(animator.GetCurrentState(animator.GetLayerIndex("Shooting")).IsName("Empty"));
    }

    [Fact]
    public void AKnockedDownAnimalStaysDownUntilItIsRevived()
    {
        var animator = CreateAnimal();
        animator.Play("DeathStart", animator.GetLayerIndex("Death"), 0);
        // These 120 steps cover 4 seconds, time in which the animal could wrongly get up without
        // the trigger.
        for (var i = 0; i < 120; i++)
            animator.Evaluate(1 / 30f);

        Assert.True(Find(animator, "Hips").Position.Y < 0.25f);
        animator.SetTrigger("EndDeath");
        for (var i = 0; i < 60; i++)
            animator.Evaluate(1 / 30f);

        Assert.InRange(Find(animator, "Hips").Position.Y, 0.3f, 0.36f);
    }

    [Fact]
    public void LongLegsBendAsDeepAsTheHipsSink()
    {
        var animator = Runtime.Current.Get<AssetDatabase>().Load<Model>("Flamingo")!.Create().AddComponent<Animator>();
        animator.Controller = Runtime.Current.Get<AssetDatabase>().Load<AnimatorController>("Animal");
        // The foot's height is read before the first evaluation, so it comes from the model's own
        // standing pose.
        var standing = Find(animator, "FootL").Position.Y;
        // The victory animation starts with a deep crouch.
        animator.Play("VictoryIdle", animator.GetLayerIndex("Victory"), 0);
        // A tiny step applies the clip almost at its very start, where the crouch is deepest. The
        // feet must stay within 0.04 of the floor height although the hips sink.
        animator.Evaluate(0.001f);

        Assert.InRange(Find(animator, "FootL").Position.Y, standing - 0.04f, standing + 0.04f);
    }

    private Animator CreateAnimal()
    {
        var controller = Runtime.Current.Get<AssetDatabase>().Load<AnimatorController>("Animal");
        // Loading the controller must not have logged anything, or later pose failures would be
        // hard to explain.
        Assert.Empty(Logged);
        var bones = new Dictionary<string, SceneObject> { [""] = new("Animal") };
        foreach (var bone in AnimalSkeleton.Bones)
        {
            // A parent must come before its children in the bone list, because looking up a name
            // that is not yet in the dictionary throws.
            var joint = new SceneObject(bone.Name, bones[bone.Parent]);
            joint.Transform.Position = bone.Position;
            bones.Add(bone.Name, joint);
        }

        var animator = bones[""].AddComponent<Animator>();
        animator.Controller = controller;
        return animator;
    }

    private static Transform Find(Animator animator, string bone) => animator.Transform.FindDeep(bone)!;
}
