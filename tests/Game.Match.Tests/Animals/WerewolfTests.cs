/*
 * Checks when a fox skin takes on its wolf shape and when it loses it, together with its blink and
 * its moon. The constructor builds the renderer that the tests of a test instance share as _fox,
 * and makes sure that it starts as a fox. Tests then trigger an animation, advance frames and read
 * Wolf, the weight of the mesh's first blend shape, where 0 is the fox and 1 the full wolf.
 */
using System.Numerics;
using Engine.Rendering;
using Game.Match.Animals;
using Game.Match.Specials;
using Game.Testing;

namespace Game.Match.Tests.Animals;

public sealed class WerewolfTests : RuntimeTest
{
    private static readonly SpecialProperties Dash = new("Dash", Duration: 0.2f);

    private readonly CharacterRenderer _fox;

    public WerewolfTests()
    {
        ContentTypes.Include(typeof(CharacterRenderer).Assembly);
        var character = Runtime.Get<AssetDatabase>().Load<CharactersConfigObject>("CharactersConfigData")!.CharactersData.First(static animal => animal.Key == "cat");
        // The skin is picked by its index, so a change in the order of this character's skins
        // breaks the whole class.
        var skin = character.Skins[3];
        _fox = CharacterRenderer.Create(skin.Model!, character.LoadRendererTemplate(skin), new SceneObject("Player"));
        _fox.Setup(character, view: null, withSound: false, firstSoundDisabled: false);
        // The frames let the new renderer settle, so that the zero below is a real starting state
        // for the tests.
        Frames(2);
        Assert.Equal(0, Wolf);
    }

    private float Wolf => _fox.GetComponentInChildren<SkinnedMeshRenderer>()!.GetBlendShapeWeight(0);

    [Fact]
    public void A_dash_turns_it_into_a_wolf_for_a_while_and_a_second_one_prolongs_that()
    {
        _fox.BeginSpecial(Dash);
        Frames(60);
        Assert.Equal(1, Wolf);

        // The second dash starts 60 frames after the first. The wolf must last through 60 more
        // frames, checked one by one, and be gone after 120, so the time has to count from the
        // latest dash.
        _fox.BeginSpecial(Dash);
        for (var i = 0; i < 60; i++)
        {
            Frames(1);
            Assert.Equal(1, Wolf);
        }

        Frames(60);
        Assert.Equal(0, Wolf);
    }

    /// <summary>
    /// Each entry pairs a way to end the wolf with a text, which becomes the failure message of the
    /// test below.
    /// </summary>
    public static TheoryData<string, Action<CharacterRenderer>> Ends { get; } = new()
    {
        { "The special is broken off", static fox => fox.EndSpecialAnim(Dash) },
        { "It is knocked down", static fox => fox.ShowDizzyAnim() },
        { "It dies", static fox => fox.OnDeath() },
        { "It hides", static fox => fox.SetOpacity(0) },
    };

    [Theory]
    [MemberData(nameof(Ends))]
    public void It_is_a_fox_again_as_soon_as_something_ends_it(string how, Action<CharacterRenderer> end)
    {
        _fox.BeginSpecial(Dash);
        Frames(20);
        Assert.Equal(1, Wolf);

        end(_fox);
        // Only 35 frames have passed since the dash by now, while an undisturbed wolf lasts more
        // than 60. A weight of zero is therefore due to the ending and not to time.
        Frames(15);
        Assert.True(Wolf == 0, how);
    }

    /// <summary>Closed eyes are tiny shapes, which a blink scales by 20, and with them each mistake in their place.</summary>
    [Fact]
    public void It_closes_its_eyes_where_they_are_also_as_a_wolf()
    {
        var body = _fox.GetComponentInChildren<SkinnedMeshRenderer>()!;
        var mesh = body.Mesh!;
        Assert.InRange(Vector3.Distance(MiddleOf("EyeR", scale: 1), MiddleOf("LidR", scale: 20)), 0, 0.08f);

        // Finds the middle of the vertices that hang on one bone, after the wolf shape has moved
        // them and the blink has scaled them around the bone. At a scale of 20, a lid that sits
        // 0.004 off its bone appears 0.08 away, the whole distance allowed above.
        Vector3 MiddleOf(string bone, float scale)
        {
            var index = body.Bones.Index().First(found => found.Item!.Name == bone).Index;
            // A bind pose leads from the model to the bone, so its inverse gives the bone's
            // resting place in the model.
            Matrix4x4.Invert(mesh.BindPoses[index], out var pose);
            // Vertices shared with other bones are left out, as scaling this bone would move them
            // only in part. If none remain, Aggregate throws, so a bone without vertices cannot
            // pass unnoticed.
            var points = Enumerable.Range(0, mesh.VertexCount)
                .Where(i => mesh.BoneWeights[i] is { Weight0: byte.MaxValue } weights && weights.Bone0 == index)
                .Select(i => pose.Translation + (mesh.Vertices[i].Position + mesh.BlendShapes[0].PositionOffsets[i] - pose.Translation) * scale)
                .ToArray();
            return points.Aggregate(Vector3.Add) / points.Length;
        }
    }

    [Fact]
    public void The_moon_rises_once_for_each_greeting()
    {
        var moon = _fox.Transform.FindDeep("Moon")!.SceneObject;
        _fox.ForcePlayCharStore();
        Frames(60);
        Assert.True(moon.ActiveInHierarchy);

        Frames(120);
        // The moon is checked in each of these frames, because a second rise could begin and end
        // between two distant checks.
        for (var i = 0; i < 120; i++)
        {
            Frames(1);
            Assert.False(moon.ActiveInHierarchy);
        }
    }

    [Fact]
    public void It_wins_as_a_wolf_and_returns_to_menus_as_a_fox()
    {
        _fox.SetupWinAnimation();
        Frames(300);
        Assert.Equal(1, Wolf);

        _fox.ResetAnimation();
        // A single frame is allowed here, so the reset must drop the wolf at once and not fade it
        // out.
        Frames(1);
        Assert.Equal(0, Wolf);
    }
}
