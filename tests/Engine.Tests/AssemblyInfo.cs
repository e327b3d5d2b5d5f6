using Xunit;

// Statics and the OpenGL context belong to one running game at a time.
[assembly: CollectionBehavior(DisableTestParallelization = true)]

// Several processes can share the tests.
[assembly: TestFramework("Zomvara.Tests.SharedTests", "Engine.Tests")]
[assembly: TestCollectionOrderer("Zomvara.Tests.SharedTests+ByName", "Engine.Tests")]
