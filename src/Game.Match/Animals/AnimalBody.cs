/*
 * Builds the common body of an animal from an element's colors and proportions. Add copies the
 * shared skeleton into the sculpture, moves its bones and sockets to fit the proportions, and then
 * adds shapes at matching places. Finish needs the completed shapes, because it measures the top
 * of the head to place the hat socket. Moves replace entries in the sculpture's own lists, so the
 * shared skeleton stays unchanged.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using Engine.Sculpting;

namespace Game.Match.Animals;

/// <summary>Adds the trunk, arms and legs that all animals share, on the standard skeleton.</summary>
/// <remarks>An animal can leave parts out, such as with trunk="none", and draw its own shapes on the same bones.</remarks>
[SculptureFeature("Animal")]
internal sealed class AnimalBody : SculptureFeature
{
    public override void Add(SculptureElement element, Sculpture sculpture)
    {
        sculpture.Bones.AddRange(AnimalSkeleton.Bones);
        sculpture.Sockets.AddRange(AnimalSkeleton.Sockets);

        // Parts without a color of their own take the fur's. A trunk, legs or arms color with zero
        // alpha leaves that part out, and paws go with their limbs.
        var fur = element.Color("fur", new Color32(200, 200, 200));
        var belly = element.Color("belly", fur);
        var paws = element.Color("paws", fur);
        var legs = element.Color("legs", fur);
        var arms = element.Color("arms", fur);
        var trunk = element.Color("trunk", fur);
        var width = element.Number("width", 1);
        var limb = element.Number("limbs", 1);
        var hand = limb * element.Number("hands", 1);
        var stand = element.Number("legLength", 1);
        var hips = AnimalSkeleton.Hips.Position.Y;
        var lift = (stand - 1) * hips;
        var neck = element.Number("neck", 0);
        Move(sculpture, static bone => bone is "Head" or "Jaw" or "EarL" or "EarR", place => place with { Y = place.Y + neck });
        // Stretches what is below the hips and shifts the rest up by the same gain, so the two
        // meet at the hips. With legLength 1.5, lift is 0.165: the hips go from 0.33 to 0.495, a
        // knee from 0.18 to 0.27 and the spine from 0.46 to 0.625.
        Move(sculpture, static _ => true, place => place with { Y = place.Y < hips ? place.Y * stand : place.Y + lift });

        if (trunk.A > 0)
        {
            sculpture.Add(Ball(0, 0.40f + lift, 0, 0.25f * width, 0.20f, 0.22f * width, trunk, "Hips"));
            sculpture.Add(Ball(0, 0.56f + lift, 0, 0.25f * width, 0.28f, 0.22f * width, trunk, "Spine"));
            // The belly defaults to the fur color, so an element that names neither gets no patch.
            if (belly != fur)
                sculpture.Add(Ball(0, 0.47f + lift, 0.21f * width, 0.17f * width, 0.21f, 0.16f, belly, "Spine") with { Role = ShapeRole.Paint });
        }

        if (legs.A > 0)
        {
            // Limbs are described once, on the +X side and with bone names that lack the final L
            // or R; pair covers both sides.
            sculpture.Add(Limb(0.13f, 0.32f * stand, 0, 0.135f, 0.18f * stand, 0, 0.105f * limb, 0.1f * limb, legs, "UpperLeg"), pair: true);
            sculpture.Add(Limb(0.135f, 0.18f * stand, 0, 0.14f, 0.11f * stand, 0, 0.1f * limb, 0.09f * limb, legs, "LowerLeg"), pair: true);
            sculpture.Add(Ball(0.145f, 0.065f, 0.05f, 0.105f * limb, 0.07f, 0.15f * limb, paws, "Foot") with { Blend = 0.03f }, pair: true);
        }

        // Arms need a distance from a wide trunk, or the smooth joining would merge them with it.
        var aside = 0.25f * (width - 1) + 0.04f * (limb - 1);
        // Done before the check for arms, so that an animal that draws its own arms still finds
        // the bones and hand sockets in the right place. Width 1.4 and limbs 1.5 give 0.1 + 0.02 =
        // 0.12 units.
        MoveArms(sculpture, aside);
        if (arms.A == 0)
            return;

        sculpture.Add(Limb(0.22f + aside, 0.68f + lift, 0, 0.34f + aside, 0.55f + lift, 0.04f, 0.085f * limb, 0.078f * limb, arms, "UpperArm"), pair: true);
        sculpture.Add(Limb(0.34f + aside, 0.55f + lift, 0.04f, 0.42f + aside, 0.44f + lift, 0.08f, 0.078f * limb, 0.072f * limb, arms, "LowerArm"), pair: true);
        sculpture.Add(Ball(0.44f + aside, 0.40f + lift, 0.1f, 0.09f * hand, 0.09f * hand, 0.09f * hand, paws, "Hand") with { Blend = 0.03f }, pair: true);
    }

    /// <summary>Moves the socket for hats onto the finished head, unless the template has set it.</summary>
    public override void Finish(Sculpture sculpture)
    {
        var hat = AnimalSkeleton.Sockets.First(static socket => socket.Name == AnimalSkeleton.HatSocket);
        // The search is by value, so it finds the socket only while it still equals the skeleton's
        // default. This is why Move must skip it. If no top is found, the default position stays.
        var index = sculpture.Sockets.IndexOf(hat);
        if (index >= 0 && sculpture.TopAt(0, hat.Position.Z) is { } top)
            sculpture.Sockets[index] = hat with { Position = top };
    }

    /// <summary>
    /// The sign of X pushes each arm away from the middle: with 0.12, 0.34 becomes 0.46 and -0.34
    /// becomes -0.46.
    /// </summary>
    private static void MoveArms(Sculpture sculpture, float aside) =>
        Move(sculpture, static bone => bone.Contains("Arm") || bone.Contains("Hand"), place => place + Vector3.UnitX * (MathF.Sign(place.X) * aside));

    /// <summary>
    /// Positions are relative to the whole animal, not to the parent bone, so moving a bone does
    /// not carry its children; the filter has to choose them too. A socket moves when its bone is
    /// chosen.
    /// </summary>
    private static void Move(Sculpture sculpture, Func<string, bool> chosen, Func<Vector3, Vector3> moved)
    {
        foreach (ref var bone in CollectionsMarshal.AsSpan(sculpture.Bones))
        {
            if (chosen(bone.Name))
                bone = bone with { Position = moved(bone.Position) };
        }

        foreach (ref var socket in CollectionsMarshal.AsSpan(sculpture.Sockets))
        {
            // The position of the hat's socket is computed once there is a head.
            if (socket.Name != AnimalSkeleton.HatSocket && chosen(socket.Bone))
                socket = socket with { Position = moved(socket.Position) };
        }
    }

    private static Ball Ball(float x, float y, float z, float width, float height, float depth, Color32 color, string bone) =>
        new(new Vector3(x, y, z), new Vector3(width, height, depth), Quaternion.Identity) { Color = color, Bone = bone };

    private static Cone Limb(float x, float y, float z, float toX, float toY, float toZ, float from, float to, Color32 color, string bone) =>
        new(new Vector3(x, y, z), new Vector3(toX, toY, toZ), from, to) { Color = color, Bone = bone };
}
