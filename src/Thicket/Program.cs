using Thicket;

return args switch
{
    ["build-content", .. var arguments] => BuildContent.Run(arguments),
    ["view", .. var arguments] => ViewContent.Run(arguments),
    _ => 0,
};
