using System.Numerics;
using Engine.Animation;
using Engine.Sculpting;

namespace Game.Match.Animals;

/// <summary>The skeleton shared by all animals, so that the same clips animate all of them.</summary>
/// <remarks>
/// Animals face +Z, stand on the ground and are about 1.4 units tall; R is the side of +X. No bone is rotated at rest,
/// so the rotations of clips are about the axes of the whole animal. A model may move its joints but never rename them.
/// </remarks>
[Service<Skeleton>]
public sealed class AnimalSkeleton() : Skeleton(Bones)
{
    public const string WeaponSocket = "Weapon";
    public const string OffHandSocket = "OffHand";
    public const string BackSocket = "Back";
    public const string HatSocket = "Hat";

    public static Bone Hips { get; } = new("Hips", "", new Vector3(0, 0.33f, 0));

    public static IReadOnlyList<Bone> Bones { get; } =
    [
        Hips,
        new("Spine", "Hips", new Vector3(0, 0.46f, 0)),
        new("Head", "Spine", new Vector3(0, 0.84f, 0)),
        new("Jaw", "Head", new Vector3(0, 0.93f, 0.12f)),
        new("EarL", "Head", new Vector3(-0.22f, 1.31f, 0)),
        new("EarR", "Head", new Vector3(0.22f, 1.31f, 0)),
        new("EyeL", "Head", new Vector3(-0.13f, 1.1f, 0.25f)),
        new("EyeR", "Head", new Vector3(0.13f, 1.1f, 0.25f)),
        new("LidL", "Head", new Vector3(-0.13f, 1.1f, 0.25f)),
        new("LidR", "Head", new Vector3(0.13f, 1.1f, 0.25f)),
        new("UpperArmL", "Spine", new Vector3(-0.23f, 0.69f, 0)),
        new("LowerArmL", "UpperArmL", new Vector3(-0.34f, 0.55f, 0.04f)),
        new("HandL", "LowerArmL", new Vector3(-0.42f, 0.43f, 0.08f)),
        new("UpperArmR", "Spine", new Vector3(0.23f, 0.69f, 0)),
        new("LowerArmR", "UpperArmR", new Vector3(0.34f, 0.55f, 0.04f)),
        new("HandR", "LowerArmR", new Vector3(0.42f, 0.43f, 0.08f)),
        new("UpperLegL", "Hips", new Vector3(-0.13f, 0.30f, 0)),
        new("LowerLegL", "UpperLegL", new Vector3(-0.135f, 0.18f, 0)),
        new("FootL", "LowerLegL", new Vector3(-0.14f, 0.09f, 0)),
        new("UpperLegR", "Hips", new Vector3(0.13f, 0.30f, 0)),
        new("LowerLegR", "UpperLegR", new Vector3(0.135f, 0.18f, 0)),
        new("FootR", "LowerLegR", new Vector3(0.14f, 0.09f, 0)),
        new("Tail", "Hips", new Vector3(0, 0.39f, -0.20f)),
        new("TailTip", "Tail", new Vector3(0, 0.51f, -0.42f)),
    ];

    /// <summary>Sockets for weapons, hats and other objects. The socket for hats is moved onto each animal's own head.</summary>
    public static IReadOnlyList<Socket> Sockets { get; } =
    [
        new(WeaponSocket, "HandR", new Vector3(0.44f, 0.39f, 0.14f), Vector3.Zero),
        new(OffHandSocket, "HandL", new Vector3(-0.44f, 0.39f, 0.14f), Vector3.Zero),
        new(BackSocket, "Spine", new Vector3(0, 0.61f, -0.24f), Vector3.Zero),
        new(HatSocket, "Head", new Vector3(0, 1.41f, 0), Vector3.Zero),
    ];

    public override string Carrier => Hips.Name;

    public override BoneTrack[] Ground(BoneTrack[] tracks) => Footing.Ground(tracks);
}
