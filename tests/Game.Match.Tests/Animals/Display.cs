using Game.Match.WorldHud;

namespace Game.Match.Tests.Animals;

public sealed partial class Display : BaseUIRendererBehaviour;
