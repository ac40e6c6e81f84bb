/*
 * Checks how environments load their scenes, how kits fill sockets and swap materials, and how
 * sections follow their categories. The constructor writes a set of assets and three scenes into a
 * temporary folder and opens it as a bundle, from which Load fetches assets by name. Tests about
 * whole environments go through LoadLand, which steps frames until the scenes are there, and then
 * look into a scene with SocketIn and HeldIn. Quality and variation have to be set before
 * LoadLand, because they decide what is loaded and put into the sockets.
 */
using Engine.Rendering;
using Game.Match.Arena;
using Game.Testing;

namespace Game.Match.Tests.Arena;

/// <summary>Tests sockets, kits and environments on small scenes of their own.</summary>
public sealed class ComposerTests : RuntimeTest
{
    /// <summary>
    /// xUnit makes a new instance for each test, so each one gets a folder of its own.
    /// </summary>
    private readonly string _content = Directory.CreateTempSubdirectory("composer").FullName;
    private readonly Bundle _bundle;

    public ComposerTests()
    {
        // The set below names types of this assembly, such as SocketComponent, so it is included
        // before the bundle is opened.
        ContentTypes.Include(typeof(SocketComponent).Assembly);
        // The socket's guid, Place, is the key under which the First kit offers a Snowman and the
        // Second an Igloo. Three details serve the tests: NorthExtras asks for at least Medium
        // quality, South alone brings a kit with its connector, and South's slot Gone is outside
        // the categories and names NorthGround a second time.
        Write("Kits.set", """
            <Assets>
              <Template name="Snowman"/>
              <Template name="Igloo"/>
              <Template name="Socket"><SocketComponent sourceTemplateGuid="Place" defaultRoot="#usual"/><Object name="Usual" id="usual"/></Template>
              <SocketKitSpec name="First"><socketGuidToOverrideTemplateDictionary><item key="Place">@Snowman</item></socketGuidToOverrideTemplateDictionary></SocketKitSpec>
              <SocketKitSpec name="Second"><socketGuidToOverrideTemplateDictionary><item key="Place">@Igloo</item></socketGuidToOverrideTemplateDictionary></SocketKitSpec>
              <CategoriesSpec name="Categories" categories="Ground, Extras"/>
              <SectionSpec name="North" categoriesConfig="@Categories"><sceneSlots><item key="Ground" scenePath="NorthGround"/><item key="Extras" scenePath="NorthExtras" minQualityRequired="Medium"/></sceneSlots></SectionSpec>
              <SectionSpec name="South" categoriesConfig="@Categories"><sceneSlots><item key="Ground" scenePath="SouthGround"/><item key="Gone" scenePath="NorthGround"/></sceneSlots></SectionSpec>
              <EnvironmentSpec name="Land"><environmentSections><SectionConnector section="@North"/><SectionConnector section="@South" socketKit="@Second"/></environmentSections></EnvironmentSpec>
              <EnvironmentSpec name="Nowhere"/>
              <Material name="Wood" shader="Toon"/><Material name="Stone" shader="Toon"/><Material name="White" shader="Toon"/><Material name="Grey" shader="Toon"/>
              <MaterialKitSpec name="WhiteWood"><materialMeshRendererDictionary><item key="@Wood">@White</item></materialMeshRendererDictionary></MaterialKitSpec>
              <MaterialKitSpec name="SameWood"><materialMeshRendererDictionary><item key="@Wood">@Wood</item></materialMeshRendererDictionary></MaterialKitSpec>
              <MaterialKitSpec name="GreyStone"><materialMeshRendererDictionary><item key="@Stone">@Grey</item></materialMeshRendererDictionary></MaterialKitSpec>
              <VariationSpec name="Winter"><perSectionKitSets><KitSet socketKit="@First"/></perSectionKitSets></VariationSpec>
            </Assets>
            """);
        // Each scene holds one root object, the socket, which is why SocketIn can take the first
        // root.
        foreach (var scene in new[] { "NorthGround", "NorthExtras", "SouthGround" })
            Write(scene, """<Scene><Object name="Socket" template="@Socket"/></Scene>""");

        _bundle = Runtime.Current.Get<AssetDatabase>().Open(_content);
    }

    private EnvironmentLoadingManager Environments => Runtime.Get<EnvironmentLoadingManager>();

    public override void Dispose()
    {
        // The base is disposed of first, so the folder outlasts the runtime's own clean-up.
        base.Dispose();
        Directory.Delete(_content, recursive: true);
    }

    [Fact]
    public void An_environment_loads_each_scene_once_and_reports_once()
    {
        var reports = new List<string>();
        Environments.OnEnvironmentLoaded += loaded => reports.Add(loaded.Environment.Name);
        Environments.OnEnvironmentUnloaded += () => reports.Add("unloaded");
        // NorthExtras is left out because no test step has raised the quality to Medium.
        // NorthGround is named by two slots but loaded once; the second request only leaves the
        // log entry checked below.
        Assert.Equal(["NorthGround", "SouthGround"], LoadLand());
        Assert.Contains(Logged, static entry => entry.Text.Contains("already present", StringComparison.Ordinal));
        Assert.Equal(["Land"], reports);

        Environments.UnloadCurrentEnvironment();
        Frames(2);
        Assert.Equal(["Land", "unloaded"], reports);
        Assert.Null(Runtime.Scenes.Find("NorthGround"));

        // An environment without sections gives back no loadings, yet it must still report itself
        // as loaded, without a frame going by.
        Assert.Empty(Environments.LoadEnvironment(Load<EnvironmentSpec>("Nowhere")));
        Assert.Equal(["Land", "unloaded", "Nowhere"], reports);
    }

    [Fact]
    public void Sockets_hold_what_the_nearest_kit_says()
    {
        Environments.CurrentQualityLevel = QualityLevel.Medium;
        Environments.CurrentVariation = Load<VariationSpec>("Winter");
        LoadLand();
        // NorthGround gets the Snowman from the one kit set of Winter, which does not reach
        // NorthExtras, so the usual object stays there. In SouthGround the kit of the section's
        // connector wins over the variation.
        Assert.Equal("Snowman", HeldIn("NorthGround"));
        Assert.Equal("Usual", HeldIn("NorthExtras"));
        Assert.Equal("Igloo", HeldIn("SouthGround"));

        var socket = SocketIn("NorthGround");
        socket.ApplySocketOverride(Load<SocketKitSpec>("Second"));
        Assert.Equal("Igloo", HeldIn("NorthGround"));
        // One child means that the Snowman left the slot when the Igloo came, instead of staying
        // beside it.
        Assert.Equal(1, socket.OverrideSlot!.Transform.ChildCount);
        // The cast picks the overload for a single object, as a bare null would fit the one for
        // kits too. Null takes the override away and brings the default root back.
        socket.ApplySocketOverride((SceneObject?)null);
        Assert.Equal("Usual", HeldIn("NorthGround"));
    }

    [Fact]
    public void A_socket_inside_another_one_stays_as_it_is()
    {
        // The inner socket is instantiated with the outer one as its parent. Entries logged until
        // then are cleared, so that Single sees the refusal alone.
        var inner = Load<SceneObject>("Socket").Instantiate(Load<SceneObject>("Socket").Instantiate()).GetComponent<SocketComponent>()!;
        Logged.Clear();
        inner.ApplySocketOverride(Load<SocketKitSpec>("First"));
        Assert.StartsWith("Cannot override a Socket inside another socket - ", Assert.Single(Logged).Text, StringComparison.Ordinal);
        Assert.True(inner.DefaultRoot!.ActiveSelf);
    }

    [Fact]
    public void Kits_of_materials_start_from_the_first_ones()
    {
        var (wood, stone) = (Load<Material>("Wood"), Load<Material>("Stone"));
        var renderer = new SceneObject("Thing").AddComponent<MeshRenderer>();
        renderer.SharedMaterials = [wood, stone];
        var mapper = renderer.SceneObject.AddComponent<MaterialMapperComponent>();
        mapper.ApplyMaterialKit(Load<MaterialKitSpec>("WhiteWood"));
        Assert.Equal([Load<Material>("White"), stone], renderer.SharedMaterials);
        // The second kit knows only Stone. Wood must be back although WhiteWood had replaced it,
        // which shows that kits are applied to the defaults and not on top of each other: [White,
        // Stone] turns into [Wood, Grey].
        mapper.ApplyMaterialKit(Load<MaterialKitSpec>("GreyStone"));
        Assert.Equal([wood, Load<Material>("Grey")], renderer.SharedMaterials);
        // Refreshing while Grey is still applied must not make Grey a default, so the reset has to
        // return Wood and Stone.
        mapper.RefreshDefaultMaterialMappings();
        mapper.ResetMaterialsToDefaults();
        Assert.Equal([wood, stone], renderer.SharedMaterials);
    }

    [Fact]
    public void The_first_kit_that_knows_a_material_may_also_keep_it()
    {
        var (kits, wood) = (Runtime.Get<MaterialMapperManager>(), Load<Material>("Wood"));
        kits.AddActiveMaterialKit("Here", Load<MaterialKitSpec>("GreyStone"));
        kits.AddActiveMaterialKit("Here", Load<MaterialKitSpec>("SameWood"));
        kits.AddActiveMaterialKit("Here", Load<MaterialKitSpec>("WhiteWood"));
        // Kits are asked in the order they were added. GreyStone does not know Wood, SameWood
        // answers with Wood itself, and that counts as an answer, so WhiteWood is not reached.
        // Taking an unchanged material for a miss would give White here.
        Assert.Same(wood, kits.GetMaterialOverride("Here", wood));
        Assert.Same(Load<Material>("Grey"), kits.GetMaterialOverride("Here", Load<Material>("Stone")));
    }

    [Fact]
    public void Sections_follow_their_categories()
    {
        var section = Load<SectionSpec>("South");
        // The categories are Ground and Extras: Ground keeps its scene, Gone is dropped and Extras
        // gets a new slot, in the order of the categories.
        section.UpdateCategories();
        Assert.Equal([("Ground", "SouthGround"), ("Extras", "")], section.SceneSlots.Select(static slot => (slot.Key, slot.Value.ScenePath)));
    }

    /// <summary>
    /// Loads the Land environment, running one frame at a time until all its scenes are done, and
    /// returns their names in the order of the loadings.
    /// </summary>
    private string[] LoadLand()
    {
        var loading = Environments.LoadEnvironment(Load<EnvironmentSpec>("Land"));
        Patience.Until(() => Array.TrueForAll(loading, static scene => scene.IsDone), () => Frames(1));

        return [.. loading.Select(static scene => scene.Scene.Name)];
    }

    private T Load<T>(string name) where T : class => _bundle.Load<T>(name)!;

    private SocketComponent SocketIn(string scene) => Runtime.Scenes.Find(scene)!.Roots[0].GetComponent<SocketComponent>()!;

    /// <summary>
    /// Names what the socket shows: the default root while that is active, otherwise the first
    /// child of the override slot. With the First kit, Usual is inactive and the answer is Snowman.
    /// </summary>
    private string HeldIn(string scene)
    {
        var socket = SocketIn(scene);
        return socket.DefaultRoot!.ActiveSelf ? socket.DefaultRoot.Name : socket.OverrideSlot!.Transform.GetChild(0).SceneObject.Name;
    }

    private void Write(string name, string text) => File.WriteAllText(Path.Combine(_content, name + ".xml"), text);
}
